import { createContext } from 'react';
import type { GuideNode } from './focusEngine';

/** The innermost focus guide around a view. */
export const GuideContext = createContext<GuideNode | null>(null);

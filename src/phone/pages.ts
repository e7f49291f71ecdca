import type { ComponentType } from 'react';
import { LivePage } from './live/LivePage';
import type { RootStackParams, TabParams } from './shell/routes';

/** What stands on the bar below. */
export const TAB_PAGES: Partial<Record<keyof TabParams, ComponentType>> = { Live: LivePage };

/** What opens over the tabs, and over each other. Each page is given what it is told as its props. */
export const PAGES: { [Name in PageName]?: ComponentType<PageProps<Name>> } = {};

export type PageName = Exclude<keyof RootStackParams, 'Tabs'>;
type PageProps<Name extends PageName> = RootStackParams[Name] extends object ? RootStackParams[Name] : object;

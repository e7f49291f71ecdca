import type { TextStyle } from 'react-native';

/** Keeps a text readable over a bright picture. */
export const shadow = { textShadow: '0 0 3px rgba(0,0,0,0.7), 0 1px 8px rgba(0,0,0,0.9)' } as TextStyle;

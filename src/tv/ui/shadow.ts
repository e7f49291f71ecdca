import type { TextStyle } from 'react-native';

/** Keeps a text readable over a bright picture. */
export const shadow = { textShadow: '0 0 3px rgba(0,0,0,0.7), 0 1px 8px rgba(0,0,0,0.9)' } as TextStyle;

/** The same for one line: what cuts a long one leaves the shadow its room. */
export const lineShadow = { ...shadow, margin: -10, padding: 10 };

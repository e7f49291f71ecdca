/*
 * Draws the shared crest in this theme's colours, which are set after the props and so win.
 */
import { type CrestProps, Crest as Drawing } from '@/drawings/Crest';
import { colors } from './theme';

export const Crest = (props: CrestProps) => <Drawing {...props} colors={colors} />;

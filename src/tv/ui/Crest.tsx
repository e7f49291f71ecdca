/*
 * Draws the shared crest in this theme's colours, overriding any passed.
 */
import { type CrestProps, Crest as Drawing } from '@/drawings/Crest';
import { theme } from './theme';

export const Crest = (props: CrestProps) => <Drawing {...props} colors={theme.colors} />;

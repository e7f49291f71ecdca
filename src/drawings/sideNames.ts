import type { TextStyle } from 'react-native';

/**
 * A team's name stands below its crest, in the middle. One that is too wide for its column goes on below the score:
 * there is room for "Mönchengladbach" beside "Wolverhampton", if the score ends above them.
 */
export const towardsAway: TextStyle = { alignSelf: 'flex-start', minWidth: '100%', maxWidth: '150%' };
export const towardsHome: TextStyle = { alignSelf: 'flex-end' };

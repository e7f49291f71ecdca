/** An id is always answered by whoever gave it. These are the sample's: no public source has such ones. */
export const FIRST_SAMPLE_TITLE = 900_000_000;

/** Of a film, a series or a person. */
export const isSampleTitle = (tmdbId: number) => tmdbId >= FIRST_SAMPLE_TITLE;

/** 4001 to 4102. A team has two digits more than its league. */
export const isSampleLeagueOrTeam = (id: string) => /^4(?:0\d\d|10[0-2])(?:\d\d)?$/.test(id);

/** The league's id, the round and the place in it, with dots between them. */
export const isSampleMatch = (id: string) => id.includes('.');

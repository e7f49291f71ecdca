/*
 * Turns a kind and an id from outside into one finished SVG text by handing them to the module
 * that draws that kind. An unknown kind gives null, and so does an id without a league, a team or
 * a whole number where one is asked for.
 */
import { leagueById, teamById } from '../leagues';
import { pick } from '../random';
import { GENRES } from '../words';
import { svg } from './drawing';
import { lookOf } from './looks';
import { drawCrest, drawEmblem, drawLogo, drawStadium } from './marks';
import { drawPortrait } from './portraits';
import { drawBackdrop, drawPoster } from './posters';
import { drawScene } from './scenes';

/** Draws a picture of the sample world; null when nothing of that name exists. */
export function drawArt(kind: string, id: string): string | null {
  const [league, team] = [leagueById(id), teamById(id)];
  switch (kind) {
    case 'poster':
      return drawPoster(Number(id));
    case 'backdrop':
      return drawBackdrop(Number(id));
    case 'still':
      return svg(
        640,
        360,
        drawScene(lookOf(pick(GENRES, 'still', id), `still${id}`), `still${id}`, { width: 640, height: 360 }),
      );
    case 'person':
      // Number('abc') is NaN, which is no integer, so it gives null.
      return Number.isInteger(Number(id)) ? drawPortrait(Number(id)) : null;
    case 'logo':
      return drawLogo(id);
    case 'emblem':
      return league ? drawEmblem(league) : null;
    case 'crest':
      return team && drawCrest(team.team);
    case 'stadium':
      // The team's entry also holds its league, whose sport decides the floor.
      return team && drawStadium(team.team, team.league);
    default:
      return null;
  }
}

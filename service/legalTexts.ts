/*
 * Builds two complete HTML pages from fixed strings, keyed by path. Each call makes both anew and
 * reads the picture from disk, by a path relative to the working directory, so it throws when the
 * process runs elsewhere. The texts pass through page, which hands arrays on to list. Nothing is
 * escaped on the way, which is what lets the links in the terms work; a text with a bare angle
 * bracket or ampersand has to be escaped by whoever adds it.
 */
import { readFileSync } from 'node:fs';

/** By the path under which each is read. */
export const legalTexts = () => ({
  '/privacy': page(
    'Privacy',
    'This service runs on a machine of the person who gave you its address. There it keeps your e-mail address, your playlists, your favourites and reminders, what you have watched and how far, and which devices you use. Your own password and your PIN can’t be read from it, and the passwords that you type for TV providers and linked accounts are kept encrypted. The addresses of plain lists and of their streams are kept as they are, with any password in them.',
    'It asks your providers for their lists, guides, pictures and streams, which tells them what you watch.',
    'If the person who runs it has set it up so, it also asks these services. None of them gets your name or your e-mail address:',
    [
      'TMDB gets the names of films and series in your lists, those of adult ones excepted, which titles and people are looked at, and what you type into the search. Your devices load some pictures from there themselves.',
      'TheSportsDB gets which matches, teams and leagues are looked at, and what you type into the search.',
      'Trakt gets what you watch, how far and what you mark as watched, but only once you have linked your account there.',
      'OpenSubtitles gets for which films you look for subtitles, but only once you have linked your account there.',
    ],
    'Trailers are YouTube’s, and it learns who plays one.',
    'Delete your account in the settings, and all that is kept here is erased.',
  ),
  '/terms': page(
    'Terms',
    'Quenvix brings no channels and no films. You add playlists of your own, and you answer for your right to watch what is in them.',
    'The software comes as it is, without any warranty.',
    readFileSync('service/tmdb.svg', 'utf8'),
    'This product uses TMDB and the TMDB APIs but is not endorsed, certified, or otherwise approved by <a href="https://www.themoviedb.org">TMDB</a>.',
    'It uses Trakt but is not endorsed or certified by <a href="https://trakt.tv">Trakt</a>. Subtitles come from <a href="https://www.opensubtitles.com">OpenSubtitles</a>, matches and crests from <a href="https://www.thesportsdb.com">TheSportsDB</a>; crests remain their owners’.',
  ),
});

/**
 * The form of a part decides its markup: an array becomes a list, a string that begins with an svg
 * tag goes in as it is, and other strings become paragraphs. The picture file must therefore begin
 * with that very tag; an XML declaration or a blank before it would put it inside a paragraph.
 */
const page = (title: string, ...parts: (string | string[])[]) => `<!doctype html>
<html lang="en">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width, initial-scale=1" />
  <title>${title} · Quenvix</title>
  <style>
    body { margin: 0 auto; max-width: 36em; padding: 3em 1.5em; background: #0b0e14; color: #9aa3b2;
      font: 17px/1.6 system-ui, sans-serif; }
    h1, a { color: #f2f4f8; }
    svg { display: block; width: 4em; margin-top: 2.5em; }
  </style>
  <h1>${title}</h1>
  ${parts.map((part) => (Array.isArray(part) ? list(part) : part.startsWith('<svg') ? part : `<p>${part}</p>`)).join('\n  ')}
</html>
`;

/**
 * Joined with an empty string, since an array in a template would get commas between its items.
 */
const list = (lines: string[]) => `<ul>${lines.map((line) => `<li>${line}</li>`).join('')}</ul>`;

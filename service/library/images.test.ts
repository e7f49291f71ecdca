/*
 * Checks which picture addresses count as public, and that lookalikes don't.
 */
import { expect, test } from 'vitest';
import { isPublicPicture } from './images';

// The whole origin has to match, so plain http, another port or a longer host fails. In the
// address with @, the host is router.local and the part before it a user name.
test.each([
  { url: 'https://image.tmdb.org/t/p/w500/poster.jpg', isPublic: true },
  { url: 'https://www.thesportsdb.com/images/media/team/badge/1.png/small', isPublic: true },
  { url: 'https://r2.thesportsdb.com/images/media/league/badge/1.png', isPublic: true },
  { url: 'http://image.tmdb.org/t/p/w500/poster.jpg', isPublic: false },
  { url: 'https://image.tmdb.org:8443/poster.jpg', isPublic: false },
  { url: 'https://image.tmdb.org.example/poster.jpg', isPublic: false },
  { url: 'https://image.tmdb.org@router.local/poster.jpg', isPublic: false },
  { url: 'https://notthesportsdb.com/crest.png', isPublic: false },
])('$url is fetched for anybody: $isPublic', ({ url, isPublic }) => {
  expect(isPublicPicture(url)).toBe(isPublic);
});

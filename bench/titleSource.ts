/*
 * Serves, over HTTP on a port the system picks, one playlist of films built at start, and JSON
 * answers at other addresses: film results when a query is given, the genres when not. It runs as
 * a child process, sends its address to the parent as a message and ends once the parent
 * disconnects.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

const FILMS = 100_000;
const ANSWER_MS = 50;

const list = ['#EXTM3U']
  .concat(
    Array.from(
      { length: FILMS },
      (_, i) => `#EXTINF:-1 group-title="Films",EN - Low Tide ${i} (2024) 4K\nhttp://tv.example/${i}.mkv`,
    ),
  )
  .join('\n');

const film = (title: string, id: number) => ({
  ...{ id, title, original_title: title, release_date: '2024-05-01', genre_ids: [1, 2] },
  ...{ vote_count: 100, vote_average: 7.1, poster_path: `/${id}.jpg`, backdrop_path: `/${id}b.jpg` },
  overview: 'The tide goes out one evening and does not come back. '.repeat(6),
});

const genres = [
  { id: 1, name: 'Drama' },
  { id: 2, name: 'Mystery' },
];

/** A list of films and a source that knows them all, in a process of its own as both are elsewhere too. */
const server = createServer((request, response) => {
  const { pathname, searchParams } = new URL(request.url!, 'http://localhost');
  if (pathname === '/list') return response.end(list);
  const query = searchParams.get('query');
  // The first result bears the query itself as its title and the rest a number, so "Low Tide 7"
  // gives "Low Tide 7" with id 1, then "Low Tide 7 1" with id 2, up to id 20.
  const results = query && Array.from({ length: 20 }, (_, i) => film(i ? `${query} ${i}` : query, i + 1));
  // Only these answers are held back; the list above goes out at once.
  setTimeout(() => response.end(JSON.stringify(query ? { results } : { genres })), ANSWER_MS);
});
server.listen(0, () => process.send!(`http://localhost:${(server.address() as AddressInfo).port}`));
process.once('disconnect', () => process.exit());

import { mkdirSync, readdirSync, rmSync, statSync } from 'node:fs';
import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import { check } from '../check';
import { notFound } from '../failure';
import { hashOf, newId } from '../ids';
import { oneAtATime } from '../oneAtATime';
import type { Routes } from '../service';
import { artHash } from './artHash';
import { pictureMaker } from './pictures';

const MAX_FILES = 20_000;

const ImageQuery = z.object({ u: z.url(), w: z.coerce.number().int().min(16).max(780) });

/** Where public sources have their pictures, crests on several machines. */
const PUBLIC_PICTURES = /^https:\/\/(?:image\.tmdb\.org|(?:[\w-]+\.)*thesportsdb\.com)$/;

export const isPublicPicture = (url: string) => PUBLIC_PICTURES.test(new URL(url).origin);

/**
 * Artwork in the size that is shown. Only what a catalog here or a public source names, so that nobody can
 * use it for more.
 */
export const routes: Routes = (app, service) => {
  const folder = join(service.dataDir, 'images');
  mkdirSync(folder, { recursive: true });
  let fileCount = keepNewest(folder);
  const keep = async (file: string, image: Buffer): Promise<Buffer> => {
    const unfinished = `${file}.${newId()}`;
    try {
      await writeFile(unfinished, image);
      await rename(unfinished, file);
      if (++fileCount > MAX_FILES) fileCount = keepNewest(folder);
    } catch {
      await rm(unfinished, { force: true }); // on a full disk it is made anew each time
    }
    return image;
  };

  const once = oneAtATime<string, Buffer>();
  const make = pictureMaker(service);

  app.get('/img', { config: { isPublic: true } }, async ({ query }, reply) => {
    const { u: url, w: width } = check(ImageQuery, query);
    const isOurs = new URL(url).href.startsWith(`${service.publicUrl}/provider/art/`);
    const isNamed = () =>
      service.library.prepare('select 1 from art where hash = ? limit 1').get(artHash(url)) !== undefined;
    const isPublic = isPublicPicture(url);
    if (!isOurs && !isPublic && !isNamed()) throw notFound();
    const file = join(folder, `${hashOf(url)}.${width}.webp`);
    const kept = await readFile(file).catch(() => null);
    // A power cut can leave an empty file.
    const image = kept?.length
      ? kept
      : await once(file, async () => keep(file, await make({ url, width, isOurs, isPublic })));
    return reply.header('Cache-Control', 'public, max-age=604800').type('image/webp').send(image);
  });
};

/** Makes room when the folder is full. Returns how many files it holds. */
function keepNewest(folder: string): number {
  const files = readdirSync(folder).map((name) => join(folder, name));
  if (files.length <= MAX_FILES) return files.length;
  const byAge = files.map((file) => ({ file, at: statSync(file).mtimeMs })).sort((a, b) => b.at - a.at);
  for (const { file } of byAge.slice(MAX_FILES / 2)) rmSync(file, { force: true });
  return MAX_FILES / 2;
}

import { mkdirSync, readdirSync, rmSync, statSync } from 'node:fs';
import { readFile, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';
import { z } from 'zod';
import { check } from '../check';
import { Failure } from '../failure';
import { hashOf, newId } from '../ids';
import type { Routes } from '../service';
import { artHash } from './artHash';
import { readAll } from './bytes';
import { fetchOutside } from './outside';

const ANSWER_MS = 15_000;
const LIMITS = { maxBytes: 20_000_000, accept: 'image/*' };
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
  const keep = async (file: string, image: Buffer) => {
    const unfinished = `${file}.${newId()}`;
    try {
      await writeFile(unfinished, image);
      await rename(unfinished, file);
      if (++fileCount > MAX_FILES) fileCount = keepNewest(folder);
    } catch {
      await rm(unfinished, { force: true }); // on a full disk it is made anew each time
    }
  };

  app.get('/img', { config: { isPublic: true } }, async ({ query }, reply) => {
    const { u: url, w: width } = check(ImageQuery, query);
    const isOurs = url.startsWith(`${service.publicUrl}/provider/art/`);
    const isNamed = () =>
      service.library.prepare('select 1 from art where hash = ? limit 1').get(artHash(url)) !== undefined;
    if (!isOurs && !isPublicPicture(url) && !isNamed())
      throw new Failure(404, 'not_found', 'errors.not_found');
    const file = join(folder, `${hashOf(url)}.${width}.webp`);
    const kept = await readFile(file).catch(() => null);
    // A power cut can leave an empty file.
    const image = kept?.length ? kept : await shrink(url, width);
    if (image !== kept) await keep(file, image);
    return reply.header('Cache-Control', 'public, max-age=604800').type('image/webp').send(image);
  });
};

async function shrink(url: string, width: number): Promise<Buffer> {
  const { response, body } = await fetchOutside(url, { signal: AbortSignal.timeout(ANSWER_MS), ...LIMITS });
  const isImage = response.ok && response.headers.get('content-type')?.startsWith('image/');
  if (!isImage) throw new Failure(404, 'not_found', 'errors.not_found');
  return sharp(await readAll(body), { limitInputPixels: 50_000_000, density: 144 })
    .resize({ width, withoutEnlargement: true })
    .webp({ quality: 82 })
    .toBuffer()
    .catch(() => {
      throw new Failure(404, 'not_found', 'errors.not_found');
    });
}

/** Makes room when the folder is full. Returns how many files it holds. */
function keepNewest(folder: string): number {
  const files = readdirSync(folder).map((name) => join(folder, name));
  if (files.length <= MAX_FILES) return files.length;
  const byAge = files.map((file) => ({ file, at: statSync(file).mtimeMs })).sort((a, b) => b.at - a.at);
  for (const { file } of byAge.slice(MAX_FILES / 2)) rmSync(file, { force: true });
  return MAX_FILES / 2;
}

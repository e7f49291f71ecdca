import { z } from 'zod';

/** The body of every failed answer. `message` is a key of the app's `errors` texts. */
export const ApiError = z.object({
  error: z.object({ code: z.string(), message: z.string(), details: z.unknown().optional() }),
});
export type ApiError = z.infer<typeof ApiError>;

export const Paginated = <Item extends z.ZodType>(item: Item) =>
  z.object({ items: z.array(item), nextCursor: z.string().nullable() });

export const Platform = z.enum(['androidtv', 'android', 'ios', 'tvos', 'tizen', 'webos', 'web']);
export type Platform = z.infer<typeof Platform>;

/** Names a watchable thing; `refs.ts` tells how. */
export const CanonicalRef = z.string().max(300);
export type CanonicalRef = z.infer<typeof CanonicalRef>;

/** In UTC, with the Z. */
export const dateTime = z.iso.datetime();

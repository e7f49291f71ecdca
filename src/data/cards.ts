import type { ChannelDto } from '@/api/contracts/catalog';
import { qualityBadgeFor } from '@/api/contracts/quality';
import type { BrowsedTitle } from './browse/titleLists';
import type { ChannelName } from './channels';
import { titleNameOf } from './titles/titleName';
import type { TitleStub } from './titles/titleStub';

/** What a card shows, whichever interface draws it. */
export type Card = {
  id: string;
  /** Upright as a poster, wide as a frame of a film, or upright around a channel's logo. */
  shape: 'poster' | 'landscape' | 'logo';
  title: string;
  subtitle?: string | null;
  /** Stands there where there is no subtitle, if the interface has room. */
  year?: number | null;
  imageUrl?: string | null;
  /** A blurred picture of a few bytes, for until the real one is there. */
  thumbhash?: string | null;
  /** Shown whole, with room around it. */
  isLogo?: boolean;
  badge?: string | null;
  rating?: number | null;
  /** On a strip over the art. */
  overlayLeft?: string | null;
  overlayRight?: string | null;
  progressPercent?: number | null;
  /** It stands for a channel, and can tell what is on. */
  channel?: ChannelName | null;
};

/** A film or a series of a playlist. */
export const listedCard = (title: BrowsedTitle): Card => ({
  id: title.id,
  shape: 'poster',
  title: titleNameOf(title),
  year: title.year,
  imageUrl: title.posterUrl,
  thumbhash: title.thumbhash,
  badge: qualityBadgeFor({ tag: title.qualityTag, containerExt: title.containerExt, name: title.name }),
  rating: title.rating,
});

/** A title that TMDB knows, whether a playlist has it or not. */
export const worldCard = ({ tmdbId, title, year, posterUrl, rating, qualityTag }: TitleStub): Card => ({
  id: `${tmdbId}`,
  shape: 'poster',
  title,
  year,
  imageUrl: posterUrl,
  badge: qualityBadgeFor({ tag: qualityTag }),
  rating,
});

export const channelCard = ({ id, name, logoUrl, number, playlistId, extId }: ChannelDto): Card => ({
  id,
  shape: 'logo',
  title: name,
  subtitle: number ? `#${number}` : null,
  imageUrl: logoUrl,
  channel: { playlistId, extId },
});

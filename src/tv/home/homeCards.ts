/*
 * Turns a shelf of the home screen into the cards of a media rail. homeRail keeps the shelf beside
 * its cards, which stay in the order of the shelf's items. Each item first gets an id from
 * cardIdOf, then a switch on its type picks the card's shape and the fields that go with it.
 */
import { type HomeItem, type HomeShelf, minutesLeft } from '@/data/home/homeModel';
import { qualityBadgeFor } from '@/data/streams/quality';
import { titleNameOf } from '@/data/titles/titleName';
import type { MediaRailCard } from '@/tv/ui/MediaRail';

export type HomeRail = { shelf: HomeShelf; cards: MediaRailCard[] };

export function homeRail(shelf: HomeShelf): HomeRail {
  return { shelf, cards: shelf.items.map(homeCard) };
}

function cardIdOf(item: HomeItem): string {
  const { data } = item;
  // The test is on the key being there, not on its value: canonicalRef wins over id, and tmdbId is
  // what remains. With the type in front, a movie and a series that share the id 7 stay apart as
  // movie:7 and series:7.
  const id = 'canonicalRef' in data ? data.canonicalRef : 'id' in data ? data.id : data.tmdbId;
  return `${item.type}:${id}`;
}

function homeCard(item: HomeItem): MediaRailCard {
  const id = cardIdOf(item);
  switch (item.type) {
    case 'resume': {
      const { title, subtitle, imageUrl, percent, kind } = item.data;
      // Null means no time to show, so overlayRight stays null; 12 becomes 12'. Live items show
      // neither overlay.
      const minutes = minutesLeft(item.data);
      return {
        id,
        shape: 'landscape',
        title,
        imageUrl,
        progressPercent: percent,
        ...(kind === 'live'
          ? { isLogo: true }
          : { overlayLeft: subtitle, overlayRight: minutes === null ? null : `${minutes}'` }),
      };
    }
    case 'movie': {
      const { name, posterUrl, rating, qualityTag, containerExt } = item.data;
      const badge = qualityBadgeFor({ tag: qualityTag, containerExt, name });
      return { id, shape: 'poster', title: titleNameOf(item.data), imageUrl: posterUrl, badge, rating };
    }
    case 'series': {
      const { name, posterUrl, rating } = item.data;
      return {
        id,
        shape: 'poster',
        title: titleNameOf(item.data),
        imageUrl: posterUrl,
        badge: qualityBadgeFor({ name }),
        rating,
      };
    }
    case 'tmdbMovie':
    case 'tmdbSeries': {
      const { title, posterUrl, rating, qualityTag } = item.data;
      const badge = qualityBadgeFor({ tag: qualityTag });
      return { id, shape: 'poster', title, imageUrl: posterUrl, badge, rating };
    }
    case 'channel': {
      // Number 12 gives the subtitle #12; a missing number or 0 gives null.
      const { name, logoUrl, number } = item.data;
      return {
        id,
        shape: 'logo',
        title: name,
        imageUrl: logoUrl,
        subtitle: number ? `#${number}` : null,
      };
    }
  }
}

/*
 * Draws a titled row of mixed cards, channels among them, and reports which was opened by its
 * index. `MediaRail` gives `Rail` the cards with functions for their size and drawing, which live
 * outside the component and so stay the same on each render. A press therefore travels by context:
 * `RailCard` calls `open` with the card's id, and `MediaRail` looks up the index for `onOpen`.
 * `MediaCard` also serves outside a rail, with a width and a press of its own.
 */
import { createContext, memo, use } from 'react';
import { useSteady } from '@/app/useSteady';
import type { Card } from '@/data/cards';
import { useSameItems } from '@/data/sameItems';
import { CHANNEL_TILE, ChannelTile } from './ChannelTile';
import { cardHeight, PosterCard } from './PosterCard';
import { RAIL_GAP, Rail } from './Rail';
import type { SectionHeaderProps } from './SectionHeader';

type MediaRailProps = SectionHeaderProps & {
  cards: readonly Card[];
  onOpen: (index: number) => void;
};

/**
 * Widths by shape. A new shape other than a logo needs an entry here; the casts below keep the
 * type check from asking for it.
 */
export const CARD_WIDTHS = { poster: 118, landscape: 200 };

/** A titled row of cards. */
export function MediaRail({ cards, onOpen, ...header }: MediaRailProps) {
  // The first card with the id counts, so ids have to differ within a rail. There must be at least
  // one card too, as the rail's height is that of the tallest.
  const open = useSteady((id: string) => onOpen(cards.findIndex((card) => card.id === id)));
  return (
    <Opening value={open}>
      <Rail
        {...header}
        items={useSameItems(cards)}
        sizeOf={spaceOf}
        height={Math.max(...cards.map(heightOf))}
        drawItem={drawCard}
      />
    </Opening>
  );
}

/**
 * The default does nothing, so a `RailCard` needs the provider around it for its press to count.
 */
const Opening = createContext<(id: string) => void>(() => {});

/**
 * `isLogo` goes before the shape: a landscape card with it is drawn as a channel tile, 132 wide
 * and not 200. Width, height and drawing all ask here, so they agree.
 */
const isChannel = ({ shape, isLogo = false }: Card) => shape === 'logo' || isLogo;

const widthOf = (card: Card) =>
  isChannel(card) ? CHANNEL_TILE.width : CARD_WIDTHS[card.shape as keyof typeof CARD_WIDTHS];
const spaceOf = (card: Card) => widthOf(card) + RAIL_GAP;
const heightOf = (card: Card) =>
  isChannel(card) ? CHANNEL_TILE.height : cardHeight(widthOf(card), card.shape as keyof typeof CARD_WIDTHS);

const drawCard = (card: Card) => <RailCard card={card} />;

const RailCard = memo(function RailCard({ card }: { card: Card }) {
  const open = use(Opening);
  return <MediaCard card={card} width={widthOf(card)} onPress={() => open(card.id)} />;
});

type MediaCardProps = { card: Card; width: number; onPress: () => void };

/** A card as a phone draws it. */
export function MediaCard({ card, width, onPress }: MediaCardProps) {
  const { shape, title, imageUrl, subtitle, year, overlayLeft, overlayRight } = card;
  if (isChannel(card))
    return <ChannelTile name={title} logoUrl={imageUrl} channel={card.channel} onPress={onPress} />;
  // Empty parts are dropped, so no dot stands alone: 'A' and 'B' give 'A · B', 'A' by itself stays
  // 'A'. Whatever this yields goes before the subtitle, and the year comes last.
  const place = [overlayLeft, overlayRight].filter(Boolean).join(' · ');
  return (
    <PosterCard
      variant={shape === 'landscape' ? 'landscape' : 'poster'}
      width={width}
      title={title}
      subtitle={place || subtitle || (year ? `${year}` : null)}
      posterUrl={imageUrl}
      thumbhash={card.thumbhash}
      badge={card.badge}
      rating={card.rating}
      progressPercent={card.progressPercent}
      onPress={onPress}
    />
  );
}

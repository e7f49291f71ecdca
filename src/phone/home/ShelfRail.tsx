/*
 * Draws one rail of the home page as live matches, as a skeleton or as a row of cards. Matches are
 * looked at first, because a rail that has them carries neither items nor cards.
 */
import { type ComponentProps, memo } from 'react';
import { useTranslation } from 'react-i18next';
import { shelfTitle } from '@/data/home/homeModel';
import { useLiveFixtures } from '@/data/sports/liveFixtures';
import { useRootNav } from '@/phone/shell/routes';
import { MatchRail } from '@/phone/sports/ui/MatchRail';
import { MediaRail } from '@/phone/ui/MediaRail';
import { RailSkeleton } from '@/phone/ui/RailSkeleton';
import { FIRST_CHANNELS, type HomeRail } from './homeRails';
import { openFromHome } from './openFromHome';

export const ShelfRail = memo(function ShelfRail({ rail }: { rail: HomeRail }) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { id, matches, items, cards } = rail;
  const title = shelfTitle(rail, t);
  if (matches.length > 0) return <LiveMatches title={title} matches={matches} />;
  // The first channels come as a rail without cards while they are awaited.
  if (cards.length === 0) return <RailSkeleton title={title} of="channels" />;
  // The index of the tapped card picks the item, so cards and items must run in the same order.
  return (
    <MediaRail
      title={title}
      cards={cards}
      onOpen={(index) => openFromHome(items[index]!)}
      onSeeAll={id === FIRST_CHANNELS ? () => navigate('Tabs', { screen: 'Live' }) : undefined}
    />
  );
});

/** A goal redraws its own card. */
const LiveMatches = ({ title, matches }: ComponentProps<typeof MatchRail>) => (
  <MatchRail title={title} matches={useLiveFixtures(matches)} />
);

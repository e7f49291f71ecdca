/*
 * Feeds matches to a horizontal `Rail`, which is told the card's height and the space an item
 * takes.
 */
import { View } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { RAIL_GAP, Rail } from '@/phone/ui/Rail';
import { MATCH_CARD, MatchCard } from './MatchCard';

type MatchRailProps = { title: string; matches: readonly FixtureCardDto[] };

/** Matches side by side. Without any there is none. */
export const MatchRail = ({ title, matches }: MatchRailProps) => (
  <Rail title={title} items={matches} sizeOf={cardSpace} height={MATCH_CARD.height} drawItem={drawMatch} />
);

/**
 * Card and gap together, 300 plus `RAIL_GAP`; `drawMatch` fills just the 300.
 */
const cardSpace = () => MATCH_CARD.width + RAIL_GAP;

const drawMatch = (match: FixtureCardDto) => (
  <View style={{ width: MATCH_CARD.width }}>
    <MatchCard match={match} />
  </View>
);

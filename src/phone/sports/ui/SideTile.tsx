import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { Crest } from '@/phone/ui/Crest';
import { StarIcon } from '@/phone/ui/icons';
import { NameLines } from '@/phone/ui/NameLines';
import { colors, mradius } from '@/phone/ui/theme';

export const SIDE_TILE_HEIGHT = 64;

export type SideTileProps = {
  /** What its page is opened with. A team that is known by its name only has none. */
  pageId: string | null;
  name: string;
  line?: string | null;
  crestUrl: string | null | undefined;
  /** A team; else a league. */
  isTeam: boolean;
  isFollowed: boolean;
};

/** A team or a league on one line. Opens its page. */
export const SideTile = memo(function SideTile(props: SideTileProps) {
  const { pageId, name, line, crestUrl, isTeam, isFollowed } = props;
  const { push } = useRootNav();
  const open = () => {
    if (!pageId) return;
    if (isTeam) push('MatchDayTeam', { teamId: pageId, name });
    else push('MatchDayLeague', { leagueId: pageId, name });
  };
  return (
    <Touchable disabled={!pageId} onPress={open} style={styles.tile}>
      <Crest url={crestUrl} name={name} size={40} isRound={isTeam} />
      <NameLines name={name} line={line} />
      {isFollowed && <StarIcon size={14} color={colors.accent} filled />}
    </Touchable>
  );
});

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    height: SIDE_TILE_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 14,
    borderRadius: mradius.lg,
    backgroundColor: colors.surface,
  },
});

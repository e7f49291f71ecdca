import { StyleSheet, View } from 'react-native';
import { initialsOf } from '@/data/initials';
import { Touchable } from '@/native/touch/Touchable';
import { Crest } from '@/phone/ui/Crest';
import { ChevronRightIcon, Triangle } from '@/phone/ui/icons';
import { NameLines } from '@/phone/ui/NameLines';
import { colors } from '@/phone/ui/theme';

/** The qualities that tell channels apart stand at the end of their names, so these have a second line. */
export const STATION_ROW = { height: 56, withLongNames: 76 };

type StationRowProps = {
  name: string;
  line?: string | null;
  logoUrl: string | null;
  onPlay?: () => void;
  /** Where else it leads, if it can't play. */
  onOpen?: () => void;
};

/** A channel or a station that shows a match. */
export function StationRow({ name, line, logoUrl, onPlay, onOpen }: StationRowProps) {
  const content = (
    <>
      <View style={styles.logo}>
        <Crest url={logoUrl} name={initialsOf(name)} size={28} isWide={!!logoUrl} />
      </View>
      <NameLines name={name} line={line} maxLines={2} style={!onPlay && styles.dim} />
      {onPlay && <Triangle size={18} color={colors.accent} />}
      {!onPlay && onOpen && <ChevronRightIcon size={18} color={colors.textSecondary} />}
    </>
  );
  const onPress = onPlay ?? onOpen;
  return onPress ? (
    <Touchable onPress={onPress} style={styles.row}>
      {content}
    </Touchable>
  ) : (
    <View style={styles.row}>{content}</View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexGrow: 1,
    minHeight: STATION_ROW.height,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 6,
    paddingHorizontal: 14,
  },
  logo: { width: 56, alignItems: 'center' },
  dim: { color: colors.textSecondary },
});

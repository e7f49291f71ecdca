import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { Crest } from '@/phone/ui/Crest';
import { Triangle } from '@/phone/ui/icons';
import { NameLines } from '@/phone/ui/NameLines';
import { colors } from '@/phone/ui/theme';

export const STATION_ROW_HEIGHT = 56;

type StationRowProps = {
  name: string;
  line?: string | null;
  logoUrl: string | null;
  /** It plays, else there is nothing to press. */
  onPress?: () => void;
};

/** A channel or a station that shows a match. */
export function StationRow({ name, line, logoUrl, onPress }: StationRowProps) {
  const content = (
    <>
      <View style={styles.logo}>
        <Crest url={logoUrl} name={name} size={28} isWide={!!logoUrl} />
      </View>
      <NameLines name={name} line={line} style={!onPress && styles.dim} />
      {onPress && <Triangle size={18} color={colors.accent} />}
    </>
  );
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
    height: STATION_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
  },
  logo: { width: 56, alignItems: 'center' },
  dim: { color: colors.textSecondary },
});

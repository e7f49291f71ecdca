import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { Crest } from '@/phone/ui/Crest';
import { StarIcon } from '@/phone/ui/icons';
import { colors, mradius, text } from '@/phone/ui/theme';

type SideTileProps = {
  name: string;
  line?: string | null;
  crestUrl: string | null | undefined;
  /** A team; else a league. */
  isTeam: boolean;
  isFollowed: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A team or a league on one line. */
export function SideTile({ name, line, crestUrl, isTeam, isFollowed, onPress, style }: SideTileProps) {
  return (
    <Touchable onPress={onPress} style={[styles.tile, style]}>
      <Crest url={crestUrl} name={name} size={44} isRound={isTeam} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {!!line && (
          <Text numberOfLines={1} style={text.small}>
            {line}
          </Text>
        )}
      </View>
      {isFollowed && (
        <View style={styles.star}>
          <StarIcon size={12} color={colors.accent} filled />
        </View>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 14,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: mradius.md,
    borderColor: colors.outline,
    backgroundColor: colors.surfaceRaised,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { ...text.body, fontWeight: '600' },
  star: { position: 'absolute', top: 8, right: 10 },
});

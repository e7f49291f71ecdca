/*
 * Draws the bar with the five tabs. It holds no state: the navigator says which tab is shown, and
 * a press only reports the name back through onSelect.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Touchable } from '@/native/touch/Touchable';
import { HomeIcon, LiveIcon, MatchDayIcon, MoviesIcon, SeriesIcon } from '@/phone/ui/icons';
import { colors, fonts } from '@/phone/ui/theme';
import type { TabParams } from './routes';

/**
 * The order here is the order on the screen. The satisfies clause lets a misspelt name fail to
 * compile and keeps the exact types of label and Icon; a tab that is in TabParams but not here
 * isn't reported.
 */
const TABS = [
  { name: 'Home', label: 'nav.home', Icon: HomeIcon },
  { name: 'Live', label: 'nav.liveTv', Icon: LiveIcon },
  { name: 'Movies', label: 'nav.movies', Icon: MoviesIcon },
  { name: 'Series', label: 'nav.series', Icon: SeriesIcon },
  { name: 'MatchDay', label: 'nav.matchday', Icon: MatchDayIcon },
] satisfies { name: keyof TabParams; [other: string]: unknown }[];

/** Above what the phone's own edge takes. */
export const BAR_HEIGHT = 58;

type TabBarProps = { shown: string; onSelect: (name: string) => void };

export function TabBar({ shown, onSelect }: TabBarProps) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  // The inset is added to both height and padding, so the tabs keep their room: with a bottom of
  // 34 the bar is 92 high and pads 40, with 0 it is 58 and pads 6, which leaves 52 either way.
  return (
    <View role="tablist" style={[styles.bar, { height: BAR_HEIGHT + bottom, paddingBottom: bottom + 6 }]}>
      {TABS.map(({ name, label, Icon }) => {
        // Names are compared exactly; one that isn't in TABS leaves all tabs grey.
        const color = name === shown ? colors.accent : colors.textSecondary;
        return (
          <Touchable
            key={name}
            role="tab"
            selected={name === shown}
            onPress={() => onSelect(name)}
            style={styles.tab}
          >
            <Icon size={24} color={color} />
            <Text numberOfLines={1} style={[styles.label, { color }]}>
              {t(label)}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    paddingTop: 7,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: 'rgba(255,255,255,0.06)',
    backgroundColor: colors.bg,
  },
  tab: { flex: 1, alignItems: 'center', paddingVertical: 2 },
  label: { marginTop: 1, fontFamily: fonts.body, fontSize: 10.5, fontWeight: '600' },
});

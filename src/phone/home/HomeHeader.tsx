/*
 * Draws the row at the top of the home page: the wordmark, which takes the free width, and three
 * buttons that open other pages through the root navigator. The row pads itself by the top
 * safe-area inset, so its content begins below what the system draws there. The reminders feed a
 * single detail, the dot on the watchlist button.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { brandInfo } from '@/brand';
import { remindersOptions } from '@/data/reminders';
import { BrandWordmark } from '@/drawings/BrandWordmark';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { GearIcon, SearchIcon, WatchlistIcon } from '@/phone/ui/icons';
import { colors, space, TOUCH } from '@/phone/ui/theme';

/** The logo and the ways to what isn't on the bar below. */
export function HomeHeader() {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const { navigate } = useRootNav();
  const { data: reminders } = useQuery(remindersOptions);
  // Undefined until the reminders have loaded and false for an empty list; no dot is drawn in
  // either case. One scheduled reminder is enough for it, whatever state the others are in.
  const isReminding = reminders?.some(({ status }) => status === 'scheduled');
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      <View role="img" aria-label={brandInfo.shortName} style={styles.logo}>
        <BrandWordmark height={20} color={colors.textPrimary} />
      </View>
      <Touchable label={t('nav.search')} onPress={() => navigate('Search')} style={styles.button}>
        <SearchIcon size={22} color={colors.textPrimary} />
      </Touchable>
      <Touchable label={t('nav.watchlist')} onPress={() => navigate('Watchlist')} style={styles.button}>
        <WatchlistIcon size={22} color={colors.textPrimary} />
        {isReminding && <View style={styles.dot} />}
      </Touchable>
      <Touchable label={t('nav.settings')} onPress={() => navigate('Settings')} style={styles.button}>
        <GearIcon size={22} color={colors.textPrimary} />
      </Touchable>
    </View>
  );
}

/**
 * The dot is positioned absolutely so that it doesn't push the icon aside. In a button 52 high the
 * icon of 22 begins at 15, and the dot reaches from 13 to 20, over its upper edge.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', paddingLeft: space.md, paddingRight: space.xs },
  logo: { flex: 1 },
  button: { width: TOUCH, height: 52, alignItems: 'center', justifyContent: 'center' },
  dot: {
    position: 'absolute',
    top: 13,
    right: 9,
    width: 7,
    height: 7,
    borderRadius: 4,
    backgroundColor: colors.live,
  },
});

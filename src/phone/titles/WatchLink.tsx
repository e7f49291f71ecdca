/*
 * Draws a card that tells where watched marks are kept, with a logo, a title and a hint picked by
 * `look`. Only `plain` gets the check icon; any other look, also one still pending, gets the Trakt
 * logo.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { LINK_TEXTS, type TraktLook } from '@/data/links/traktLook';
import { TraktLogo } from '@/drawings/traktMarks';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { CheckIcon } from '@/phone/ui/icons';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';

/** Where the marks go: to Trakt as well, or only here. `isKnown` where Trakt knows the title. */
export function WatchLink({ look, isKnown }: { look: TraktLook; isKnown: boolean }) {
  const { t } = useTranslation();
  const { push } = useRootNav();
  // These are text keys, not texts, so they go through `t` below. The hint gives way to another
  // one when the title isn't known to Trakt.
  const { title, hint } = LINK_TEXTS[look];
  // The button to connect needs both conditions: with another look there is no call for it, and
  // for an unknown title connecting wouldn't help.
  return (
    <View style={styles.card}>
      {look === 'plain' ? <CheckIcon size={24} color={colors.textPrimary} /> : <TraktLogo size={24} />}
      <View style={styles.texts}>
        <Text style={text.strong}>{t(title)}</Text>
        <Text style={text.small}>{t(isKnown ? hint : 'tv.watchManager.unmatchedHint')}</Text>
        {look === 'plain' && isKnown && (
          <Touchable onPress={() => push('SettingsConnections')} style={styles.connect}>
            <TraktLogo size={18} />
            <Text style={styles.connectText}>{t('tv.watchManager.connect')}</Text>
          </Touchable>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: space.md,
    marginHorizontal: space.md,
    padding: space.md,
    borderRadius: mradius.lg,
    backgroundColor: colors.surface,
  },
  texts: { flex: 1, gap: 2 },
  connect: { flexDirection: 'row', alignItems: 'center', gap: space.sm, height: TOUCH },
  connectText: { ...text.label, fontWeight: '700' },
});

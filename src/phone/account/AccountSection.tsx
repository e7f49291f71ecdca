/*
 * Shows who is signed in and offers what fits: a way to the account's page and out of it, or a row
 * to sign in. The session decides both, so the section redraws itself when it changes. Signing out
 * takes two steps, first the row and then a dialog, and a failure is shown back on the row.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { signOut, useAuthStore, useIsSignedIn } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';
import { tvLink } from '@/data/account/tvLink';
import { useRootNav } from '@/phone/shell/routes';
import { ConfirmDialog } from '@/phone/ui/ConfirmDialog';
import { UserIcon } from '@/phone/ui/icons';
import { Row } from '@/phone/ui/Row';
import { Section } from '@/phone/ui/Section';
import { colors, mtype, space, text } from '@/phone/ui/theme';
import { SignInRow } from './SignInRow';

/** Who uses the app, and the ways in and out. */
export function AccountSection() {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const isSignedIn = useIsSignedIn();
  // Picks just the address, so other changes in the session don't redraw this. Null stands for no
  // session.
  const email = useAuthStore(({ session }) => session?.email ?? null);
  // Only says whether the dialog is open; whether the signing out runs is told by `isBusy`.
  const [isAsking, setAsking] = useState(false);
  // `attempt` runs the signing out and supplies the busy state and the error's key, which take the
  // place of a subtitle on the row.
  const { isBusy, errorKey, attempt } = useAttempt();
  return (
    <Section title={t('settings.account')}>
      <View style={styles.person}>
        <View style={styles.avatar}>
          {email ? (
            <Text style={styles.letter}>{email[0]!.toUpperCase()}</Text>
          ) : (
            <UserIcon size={22} color={colors.accent} />
          )}
        </View>
        <View style={styles.names}>
          <Text numberOfLines={1} style={styles.name}>
            {email ?? t('settings.accountGuest')}
          </Text>
          <Text style={text.small}>{t(isSignedIn ? 'settings.signedIn' : 'settings.accountGuestSub')}</Text>
        </View>
      </View>
      {isSignedIn ? (
        <Row
          leadsOn
          title={t('settings.accountManage')}
          sub={t('settings.accountManageSub')}
          onPress={() => navigate('SettingsAccount')}
        />
      ) : (
        <SignInRow title={t('settings.signIn')} sub={t('settings.signInHint')} startsOpen={tvLink !== null} />
      )}
      {isSignedIn && (
        <>
          <Row
            isDanger
            isBusy={isBusy}
            title={t('settings.signOut')}
            sub={errorKey && t(errorKey)}
            onPress={() => setAsking(true)}
          />
          <ConfirmDialog
            isOpen={isAsking}
            onClose={() => setAsking(false)}
            title={t('settings.signOut')}
            body={t('settings.signOutConfirm')}
            confirmLabel={t('settings.signOut')}
            onConfirm={() => attempt(signOut)}
          />
        </>
      )}
    </Section>
  );
}

/**
 * Width and height share it, and half of it is the radius: 46 gives 23, which makes a circle.
 */
const AVATAR = 46;

/**
 * `minWidth: 0` lets the names shrink beside the circle, so a long address is cut off on its one
 * line.
 */
const styles = StyleSheet.create({
  person: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: space.md },
  avatar: {
    width: AVATAR,
    height: AVATAR,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.accent,
    borderRadius: AVATAR / 2,
    backgroundColor: colors.accentSoft,
  },
  letter: { ...text.title, color: colors.accent },
  names: { flex: 1, minWidth: 0 },
  name: { ...text.strong, fontSize: mtype.section },
});

/*
 * Offers two ways to sign in and shows one at a time: a code to scan and confirm on a phone, or a
 * form filled in with the remote. SignInPanel calls the hooks of both and passes their results
 * down, so PhoneWay and RemoteWay only draw and report back. PhoneWay moves between an error,
 * waiting for a code, a code in use and an expired one, and renew leads out of the error and the
 * expired code.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSignInForm } from '@/data/account/signIn';
import { readableUrl, useLinkCode } from '@/data/account/useLinkCode';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { animation } from '@/native/motion';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { TvTextField } from '@/tv/ui/TvTextField';
import { text, theme } from '@/tv/ui/theme';

/**
 * The keys are the possible values of way and their order is that of the buttons. With as const
 * they stay literal, as do the translation keys.
 */
const WAYS = { phone: 'auth.usePhone', remote: 'auth.useThisTv' } as const;

/** Signs the TV in, from a phone or with the remote. After it comes the interface of another owner. */
export function SignInPanel({ autoFocus }: { autoFocus?: boolean }) {
  const { t } = useTranslation();
  const [way, setWay] = useState<keyof typeof WAYS>('phone');
  // Both hooks are called here whichever way is shown. PhoneWay and RemoteWay unmount when the
  // user changes over, and the state of a hook called inside them would go with them.
  const link = useLinkCode();
  const form = useSignInForm();
  // The caller's autoFocus is passed on to the phone button alone, which belongs to the way shown
  // first.
  return (
    <View style={styles.panel}>
      <TVFocusGuideView autoFocus style={styles.ways}>
        {(Object.keys(WAYS) as (keyof typeof WAYS)[]).map((name) => (
          <TvButton
            key={name}
            autoFocus={autoFocus && name === 'phone'}
            kind="ghost"
            selected={name === way}
            label={t(WAYS[name])}
            onSelect={() => setWay(name)}
          />
        ))}
      </TVFocusGuideView>
      {way === 'phone' ? <PhoneWay link={link} /> : <RemoteWay form={form} />}
    </View>
  );
}

function PhoneWay({ link }: { link: ReturnType<typeof useLinkCode> }) {
  const { t } = useTranslation();
  const { code, isExpired, isBusy, errorKey, renew } = link;
  // Checked before the code, so an error is shown even if a code is still there.
  if (errorKey) {
    return (
      <>
        <Text style={styles.error}>{t(errorKey)}</Text>
        <TvButton busy={isBusy} label={t('common.retry')} onSelect={renew} />
      </>
    );
  }
  // Neither an error nor a code means that the code is still to come. From here on code is set, so
  // its url and text can be read.
  if (!code) return <ActivityIndicator size="large" color={theme.colors.accent} style={styles.waiting} />;
  // An expired code stays in its place but faint, and the waiting line gives way to a message and
  // a button for a new one. The code is spread out for reading from a distance: "AB12" is shown as
  // "A B 1 2".
  return (
    <View style={styles.steps}>
      <Step number={1} label={t('auth.scanStep', { url: readableUrl(code.url) })}>
        <View style={isExpired && styles.faint}>
          <QrCard url={code.url} size={128} />
        </View>
      </Step>
      <Step number={2} label={t('auth.confirmCodeStep')}>
        <Text numberOfLines={1} style={[styles.code, isExpired && styles.faint]} testID="link-code">
          {Array.from(code.code).join(' ')}
        </Text>
        {isExpired ? (
          <>
            <Text style={styles.error}>{t('tv.onboarding.linkExpired')}</Text>
            <TvButton busy={isBusy} label={t('tv.onboarding.linkNewCode')} onSelect={renew} />
          </>
        ) : (
          <View style={styles.hope}>
            <View style={styles.dot} />
            <Text style={text.small}>{t('tv.onboarding.linkWaiting')}</Text>
          </View>
        )}
      </Step>
    </View>
  );
}

/**
 * A label of two lines takes 3 + 2 × 19 = 41, which fits into the head's least height of 42. So
 * the contents of both steps start level even if just one label wraps.
 */
const Step = ({ number, label, children }: { number: number; label: string; children: ReactNode }) => (
  <View style={styles.step}>
    <View style={styles.stepHead}>
      <View style={styles.disc}>
        <Text style={styles.number}>{number}</Text>
      </View>
      <Text style={styles.stepText}>{label}</Text>
    </View>
    {children}
  </View>
);

/**
 * The fields write straight into the form's state, so submit needs no values from here. While
 * isBusy is set the button shows it.
 */
function RemoteWay({ form }: { form: ReturnType<typeof useSignInForm> }) {
  const { t } = useTranslation();
  return (
    <View style={styles.form}>
      <TvTextField
        label={t('settings.email')}
        value={form.email}
        onChangeText={form.setEmail}
        placeholder="name@example.com"
        keyboardType="email-address"
      />
      <TvTextField secure label={t('auth.password')} value={form.password} onChangeText={form.setPassword} />
      {form.errorKey && <Text style={styles.error}>{t(form.errorKey)}</Text>}
      <TvButton stretch busy={form.isBusy} label={t('auth.signIn')} onSelect={form.submit} />
    </View>
  );
}

const { colors, spacing } = theme;

/**
 * The swinging opacity is on the whole waiting row, so its dot and text fade together, and it ends
 * when an expired code replaces the row. The radius of the disc and of the dot is half their
 * width, which makes them round.
 */
const styles = StyleSheet.create({
  panel: { gap: spacing.lg },
  ways: { flexDirection: 'row', gap: 8 },
  waiting: { alignSelf: 'flex-start', height: 160, marginLeft: 40 },
  steps: { flexDirection: 'row', gap: spacing.lg },
  step: { flex: 1, gap: spacing.md },
  stepHead: { minHeight: 42, flexDirection: 'row', gap: 10 },
  disc: {
    width: 26,
    height: 26,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 13,
    backgroundColor: colors.accentSoft,
  },
  number: { ...text.figures, color: colors.accent },
  stepText: { ...text.small, flex: 1, color: colors.textPrimary, lineHeight: 19, paddingTop: 3 },
  code: { ...text.figures, fontSize: 30, lineHeight: 40 },
  faint: { opacity: 0.3 },
  hope: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    ...animation({ from: { opacity: 1 }, to: { opacity: 0.35 } }, 900, { swings: true }),
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.accent },
  form: { maxWidth: 380 },
  error: { ...text.small, color: colors.danger, marginBottom: spacing.sm },
});

/*
 * Shows the state of the link to Trakt and the step that fits it: an offer to connect, a code to
 * enter while linking, or syncing and disconnecting once linked. One call of useTraktSettings
 * holds all of it, and its result is handed down whole, so the parts share the same state and
 * actions. The only state kept here is whether the code was copied.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { traktPrefilledVerificationUrl } from '@/data/links/trakt';
import { useTraktSettings } from '@/data/settings/traktSettings';
import { TraktLogo } from '@/drawings/traktMarks';
import { openUrl } from '@/native/openUrl';
import { copyText } from '@/native/share';
import { SignInRow } from '@/phone/account/SignInRow';
import { Button } from '@/phone/ui/Button';
import { ErrorText } from '@/phone/ui/ErrorText';
import { Row } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';
import { colors, fonts, space, text } from '@/phone/ui/theme';
import { SettingsFrame } from './SettingsFrame';

/**
 * Taken from the hook, so the parts below follow its shape without a second declaration.
 */
type Trakt = ReturnType<typeof useTraktSettings>;

/** Links the account to Trakt with a code, and keeps both in step. */
export function ConnectionsPage() {
  const { t } = useTranslation();
  const trakt = useTraktSettings();
  const { signedIn, available, connected, flow, errorKey } = trakt;
  // The order matters: a running flow is shown even if connected is true, and the offer only when
  // neither holds. The attempt is the key of Flow, so a new one mounts it afresh; otherwise a new
  // code would still be marked as copied. The error stands below whichever part is shown.
  return (
    <SettingsFrame title={t('settings.traktTitle')}>
      <Section hasIcons note={t('settings.traktPrivacy')}>
        <Row
          icon={<TraktLogo size={30} />}
          title={t('settings.traktStatus')}
          sub={trakt.statusText}
          value={t(connected ? 'settings.connected' : 'settings.disconnected')}
        />
        {!signedIn && available && <SignInRow title={t('settings.signIn')} />}
        <Block>
          {flow ? (
            <Flow key={flow.attemptId} flow={flow} trakt={trakt} />
          ) : connected ? (
            <Linked trakt={trakt} />
          ) : (
            <Offer trakt={trakt} />
          )}
          <ErrorText messageKey={errorKey} />
        </Block>
      </Section>
    </SettingsFrame>
  );
}

function Flow({ flow, trakt }: { flow: NonNullable<Trakt['flow']>; trakt: Trakt }) {
  const { t } = useTranslation();
  const [isCopied, setCopied] = useState(false);
  // The address is shown as it is, for typing it on another device, while the button opens one
  // made from address and code together.
  const { userCode, verificationUrl, state } = flow;
  // The answer of copyText becomes the state, so the label changes only if it resolves to true.
  const copy = () => copyText(userCode).then(setCopied);
  // Any state but waiting counts as ended: its text takes the error style, and a retry replaces
  // opening and copying. The retry calls connect, the same as the first offer. Cancel stays in
  // both cases.
  return (
    <>
      <View style={styles.code}>
        <Text style={text.small}>{t('settings.traktCodeHint')}</Text>
        <Text selectable style={styles.letters}>
          {userCode}
        </Text>
        <Text numberOfLines={1} style={text.small}>
          {verificationUrl}
        </Text>
        <Text role="status" style={state === 'waiting' ? styles.waiting : text.error}>
          {trakt.flowText}
        </Text>
      </View>
      {state === 'waiting' ? (
        <>
          <Button
            label={t('settings.openTrakt')}
            onPress={() => openUrl(traktPrefilledVerificationUrl(verificationUrl, userCode))}
          />
          <Button
            kind="ghost"
            label={t(isCopied ? 'settings.codeCopied' : 'settings.copyCode')}
            onPress={copy}
          />
        </>
      ) : (
        <Button busy={trakt.busy} label={t('common.retry')} onPress={trakt.connect} />
      )}
      <Button kind="link" label={t('common.cancel')} onPress={trakt.cancel} />
    </>
  );
}

function Linked({ trakt }: { trakt: Trakt }) {
  const { t } = useTranslation();
  // Each line is its own key, so no text may occur twice in includedTexts. Syncing has its own
  // flag: it marks only its own button as busy, while the other one goes by busy and loading.
  return (
    <>
      <View style={styles.facts}>
        <Text style={text.strong}>{t('settings.traktSyncIncludesTitle')}</Text>
        {trakt.includedTexts.map((line) => (
          <Text key={line} style={text.small}>
            {line}
          </Text>
        ))}
      </View>
      <View>
        <Text style={text.small}>{trakt.activityText}</Text>
        {trakt.resultText && <Text style={text.small}>{trakt.resultText}</Text>}
      </View>
      <Button busy={trakt.syncing} label={t('settings.syncNow')} onPress={trakt.sync} />
      <Button
        kind="danger"
        busy={trakt.busy || trakt.loading}
        label={t('settings.disconnect')}
        onPress={trakt.disconnect}
      />
    </>
  );
}

function Offer({ trakt }: { trakt: Trakt }) {
  const { t } = useTranslation();
  // Without canConnect only the hint is left. Loading keeps the button busy as well, not just
  // connecting.
  const { canConnect, busy, loading, connect } = trakt;
  return (
    <>
      <Text style={text.body}>{t('settings.traktConnectHint')}</Text>
      {canConnect && <Button busy={busy || loading} label={t('settings.connect')} onPress={connect} />}
    </>
  );
}

const styles = StyleSheet.create({
  code: { alignItems: 'center', gap: 6, paddingVertical: space.sm },
  letters: {
    color: colors.accent,
    fontFamily: fonts.mono,
    fontSize: 30,
    fontWeight: '800',
    letterSpacing: 4,
    paddingLeft: 4, // as wide as what follows the last one
  },
  waiting: { ...text.small, color: colors.textPrimary },
  facts: { gap: 4 },
});

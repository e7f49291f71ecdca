/*
 * Shows the sign-in panel to a guest, and to a signed-in user the account, its devices and the
 * ways out of it. `AccountPane` only picks between the two by `useIsSignedIn`; it needs no
 * callback from the sign-in panel, because a change of that value swaps the content. Inside
 * `SignedIn`, `asks` says which question is open: signing out is confirmed in a panel, deletion in
 * a box with fields within the account section.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import { signOut, useAuthStore, useIsSignedIn } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';
import { useAccountDeletion } from '@/data/account/accountDeletion';
import { usePublicUrl } from '@/data/publicUrl';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { SignInPanel } from '@/tv/shell/SignInPanel';
import { ConfirmPanel } from '@/tv/ui/ConfirmPanel';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { TvTextField } from '@/tv/ui/TvTextField';
import { text } from '@/tv/ui/theme';
import { DevicesSection } from './DevicesSection';
import { PaneSection, paneStyles } from './Pane';

/** Signs somebody in; then it shows who that is, and leads out again. */
export function AccountPane() {
  const { t } = useTranslation();
  const isSignedIn = useIsSignedIn();
  // `SignedIn` is a separate component so that its state lives only as long as the session:
  // signing out unmounts it, and an open question is gone at the next sign-in.
  if (isSignedIn) return <SignedIn />;
  return (
    <PaneSection title={t('settings.account')}>
      <SignInPanel />
    </PaneSection>
  );
}

function SignedIn() {
  const { t } = useTranslation();
  // There may be no session for a moment while signing out, hence the optional access. The
  // selector returns just the address, so other changes to the session don't render this again.
  const email = useAuthStore(({ session }) => session?.email);
  // `display` is the form to read in the note, `full` the one that goes into the QR code; both get
  // the same path, `/account`.
  const { full, display } = usePublicUrl();
  // One value for both questions, so the two can't be open together; null closes whichever was.
  const [asks, setAsks] = useState<'signOut' | 'delete' | null>(null);
  // `signOut` runs through `attempt`, and `errorKey` is drawn above the buttons, outside the
  // confirmation, so it can be read after that has closed.
  const { errorKey, attempt } = useAttempt();
  return (
    <>
      <PaneSection title={t('settings.account')} footer={t('settings.accountQrHint')}>
        <View style={paneStyles.beside}>
          <View style={paneStyles.grows}>
            <View>
              <Text numberOfLines={1} style={text.heading}>
                {email}
              </Text>
              <Text style={text.caption}>{t('settings.signedIn')}</Text>
            </View>
            <Text style={paneStyles.info}>
              {t('settings.accountManageNote', { url: `${display}/account` })}
            </Text>
            {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
            <TVFocusGuideView autoFocus style={paneStyles.buttons}>
              <TvButton kind="ghost" label={t('settings.signOut')} onSelect={() => setAsks('signOut')} />
              <TvButton kind="ghost" label={t('settings.deleteAccount')} onSelect={() => setAsks('delete')} />
            </TVFocusGuideView>
          </View>
          <QrCard url={`${full}/account`} size={116} />
        </View>
        {asks === 'delete' && <DeletionBox onCancel={() => setAsks(null)} />}
      </PaneSection>
      <DevicesSection />
      {asks === 'signOut' && (
        <ConfirmPanel
          title={t('settings.signOut')}
          body={t('settings.signOutConfirmBody')}
          confirmLabel={t('settings.signOut')}
          onConfirm={() => attempt(signOut)}
          onClose={() => setAsks(null)}
        />
      )}
    </>
  );
}

/**
 * Mounted only while deletion is being asked about; `onCancel` sets `asks` to null, which unmounts
 * it. Exactly one field asks for the focus: the password if the account has one, otherwise the
 * field for the word.
 */
function DeletionBox({ onCancel }: { onCancel: () => void }) {
  const { t } = useTranslation();
  // The hook holds both inputs, the word to type and the busy state; the box draws them and passes
  // the press on to `confirm`.
  const { hasPassword, password, setPassword, word, typed, setTyped, isBusy, errorKey, confirm } =
    useAccountDeletion();
  return (
    <View style={paneStyles.box}>
      <Text style={text.strong}>{t('settings.deleteAccountTitle')}</Text>
      <Text style={paneStyles.info}>{t('settings.deleteAccountBody')}</Text>
      {hasPassword && (
        <TvTextField
          autoFocus
          secure
          label={t('settings.password')}
          value={password}
          onChangeText={setPassword}
        />
      )}
      <TvTextField
        autoFocus={!hasPassword}
        label={t('settings.deleteAccountTypeWord', { word })}
        value={typed}
        onChangeText={setTyped}
      />
      {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
      <TVFocusGuideView autoFocus style={paneStyles.buttons}>
        <TvButton
          kind="danger"
          size="compact"
          busy={isBusy}
          label={t('settings.deleteAccountConfirm')}
          onSelect={confirm}
        />
        <TvButton kind="ghost" size="compact" label={t('common.cancel')} onSelect={onCancel} />
      </TVFocusGuideView>
    </View>
  );
}

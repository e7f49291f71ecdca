/*
 * Shows the devices, the password and the deletion to somebody signed in, and to a guest only a
 * row for signing in. The choice follows the session, so the page changes over by itself when
 * somebody signs in or out while it is open.
 */
import { useTranslation } from 'react-i18next';
import { useIsSignedIn } from '@/app/session';
import { SettingsFrame } from '@/phone/settings/SettingsFrame';
import { Section } from '@/phone/ui/Section';
import { DeletionSection } from './DeletionSection';
import { DevicesSection } from './DevicesSection';
import { PasswordSection } from './PasswordSection';
import { SignInRow } from './SignInRow';

/** The account itself: where it is signed in, its password, and its end. */
export function AccountPage() {
  const { t } = useTranslation();
  const isSignedIn = useIsSignedIn();
  return (
    <SettingsFrame title={t('settings.accountManage')}>
      {isSignedIn ? (
        <>
          <DevicesSection />
          <PasswordSection />
          <DeletionSection />
        </>
      ) : (
        <Section note={t('settings.accountGuestSub')}>
          <SignInRow title={t('settings.accountGuest')} sub={t('settings.signInHint')} />
        </Section>
      )}
    </SettingsFrame>
  );
}

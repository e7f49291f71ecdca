/*
 * Stacks the account, TV link, menu and about sections in one scrolling frame; it holds no state
 * and hands them nothing, so each looks after its own data.
 */
import { useTranslation } from 'react-i18next';
import { AccountSection } from '@/phone/account/AccountSection';
import { LinkTvSection } from '@/phone/account/LinkTvSection';
import { AboutSection } from './AboutSection';
import { MenuSection } from './MenuSection';
import { SettingsFrame } from './SettingsFrame';

export function SettingsPage() {
  const { t } = useTranslation();
  return (
    <SettingsFrame title={t('settings.title')}>
      <AccountSection />
      <LinkTvSection />
      <MenuSection />
      <AboutSection />
    </SettingsFrame>
  );
}

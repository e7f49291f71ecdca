/*
 * Builds the list of settings sections, joining a fixed table of text keys with short values
 * gathered from the session, the playlists, Trakt and the language.
 */
import { useTranslation } from 'react-i18next';
import { useAuthStore } from '@/app/session';
import { brandInfo } from '@/brand';
import { useTraktStatus } from '@/data/links/trakt';
import { usePlaylists } from '@/data/playlists';
import { APP_VERSION_NAME } from '@/native/appVersion';
import { useAppLanguage } from './appLanguage';

/** From top to bottom. */
const SECTIONS = {
  account: 'settings.account',
  playlists: 'settings.playlists',
  groups: 'settings.groupsTitle',
  player: 'settings.playerTitle',
  trakt: 'settings.traktTitle',
  homeLayout: 'settings.homeLayoutTitle',
  matchday: 'settings.mdTitle',
  language: 'settings.language',
  preferences: 'settings.preferences',
  about: 'settings.about',
};

export type SectionId = keyof typeof SECTIONS;

/** All settings by their names, each with what is set there. */
export function useSettingsSections() {
  const { t } = useTranslation();
  const values = useValues();
  // `Object.keys` keeps the order in which the table is written, so moving an entry there moves it
  // on screen. Every text is offered `sports`, though only one with that placeholder makes use of
  // it.
  return (Object.keys(SECTIONS) as SectionId[]).map((id) => ({
    id,
    label: t(SECTIONS[id], { sports: brandInfo.sportsSectionName }),
    value: values[id],
  }));
}

/**
 * Partial, as several sections have nothing to sum up; their value is undefined. Playlists also
 * have none until loaded, whereas an empty list gives '0'.
 */
function useValues(): Partial<Record<SectionId, string | null>> {
  const { t } = useTranslation();
  const session = useAuthStore((state) => state.session);
  const { data: playlists } = usePlaylists();
  const { data: trakt } = useTraktStatus();
  const { name } = useAppLanguage();
  return {
    account: session?.userId ? session.email : t('settings.accountGuest'),
    playlists: playlists && `${playlists.length}`,
    trakt: t(trakt?.connected ? 'settings.connected' : 'settings.disconnected'),
    language: name,
    about: APP_VERSION_NAME,
  };
}

/*
 * Ties the settings sections to their panes and builds the rows of the settings hub. One table,
 * SECTIONS, gives the ids, the labels, the panes and the row order, so a section added there
 * reaches all of them. useHubRows joins the table with the current values that useValues gathers
 * from the session, the playlists, Trakt and the locale.
 */
import type { ComponentType } from 'react';
import { useTranslation } from 'react-i18next';
import { useAuthStore } from '@/app/session';
import { brandInfo } from '@/brand';
import { useTraktStatus } from '@/data/links/trakt';
import { usePlaylists } from '@/data/playlists';
import { LOCALE_ENDONYMS, type Locale } from '@/i18n/i18n';
import { APP_VERSION_NAME } from '@/native/appVersion';
import { AboutPane } from './AboutPane';
import { AccountPane } from './AccountPane';
import { CountriesPane } from './CountriesPane';
import { GroupsPane } from './GroupsPane';
import { HomeLayoutPane } from './HomeLayoutPane';
import { LanguagePane } from './LanguagePane';
import { PlayerPane } from './PlayerPane';
import { PlaylistsPane } from './PlaylistsPane';
import { PreferencesPane } from './PreferencesPane';
import { TraktPane } from './TraktPane';

/** The sections from top to bottom. */
const SECTIONS = {
  account: { label: 'settings.account', Pane: AccountPane },
  playlists: { label: 'settings.playlists', Pane: PlaylistsPane },
  groups: { label: 'settings.groupsTitle', Pane: GroupsPane },
  player: { label: 'settings.playerTitle', Pane: PlayerPane },
  trakt: { label: 'settings.traktTitle', Pane: TraktPane },
  homeLayout: { label: 'settings.homeLayoutTitle', Pane: HomeLayoutPane },
  matchday: { label: 'settings.mdTitle', Pane: CountriesPane },
  language: { label: 'settings.language', Pane: LanguagePane },
  preferences: { label: 'settings.preferences', Pane: PreferencesPane },
  about: { label: 'settings.about', Pane: AboutPane },
} satisfies Record<string, { label: string; Pane: ComponentType }>;

/**
 * Because of satisfies the literal keys survive, so this is a union of the ids and not plain
 * string.
 */
export type SectionId = keyof typeof SECTIONS;

export const paneOf = (id: SectionId): ComponentType => SECTIONS[id].Pane;

/** Each with what is set there. */
export function useHubRows(chosen: SectionId) {
  const { t } = useTranslation();
  const values = useValues();
  // String keys like these keep their order of insertion, so the rows follow the table. The cast
  // is needed because Object.keys returns string[].
  return (Object.keys(SECTIONS) as SectionId[]).map((id) => ({
    id,
    label: t(SECTIONS[id].label, { sports: brandInfo.sportsSectionName }),
    value: values[id],
    isChosen: id === chosen,
  }));
}

/**
 * Partial, since sections such as groups or player have no value to show; their rows get
 * undefined.
 */
function useValues(): Partial<Record<SectionId, string | null>> {
  const { t, i18n } = useTranslation();
  const session = useAuthStore((state) => state.session);
  const { data: playlists } = usePlaylists();
  const { data: trakt } = useTraktStatus();
  // Without loaded playlists the value is undefined, whereas an empty list gives "0". Trakt reads
  // as disconnected until its status is there. A language of "de-AT" is looked up as "de", and the
  // full tag is shown if the table has no such entry.
  return {
    account: session?.userId ? session.email : t('settings.accountGuest'),
    playlists: playlists && `${playlists.length}`,
    trakt: t(trakt?.connected ? 'settings.connected' : 'settings.disconnected'),
    language: LOCALE_ENDONYMS[i18n.language.slice(0, 2) as Locale] ?? i18n.language,
    about: APP_VERSION_NAME,
  };
}

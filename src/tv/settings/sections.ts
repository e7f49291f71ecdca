import type { ComponentType } from 'react';
import { useTranslation } from 'react-i18next';
import { brandInfo } from '@/app/brand';
import { LOCALE_ENDONYMS, type Locale } from '@/i18n/i18n';
import { CountriesPane } from './CountriesPane';
import { GroupsPane } from './GroupsPane';
import { HomeLayoutPane } from './HomeLayoutPane';
import { LanguagePane } from './LanguagePane';
import { PlayerPane } from './PlayerPane';
import { PreferencesPane } from './PreferencesPane';

export const PANES = {
  language: LanguagePane,
  homeLayout: HomeLayoutPane,
  groups: GroupsPane,
  player: PlayerPane,
  matchday: CountriesPane,
  preferences: PreferencesPane,
} satisfies Record<string, ComponentType>;

export type SectionId = keyof typeof PANES;

const LABELS: Record<SectionId, string> = {
  groups: 'settings.groupsTitle',
  player: 'settings.playerTitle',
  homeLayout: 'settings.homeLayoutTitle',
  matchday: 'settings.mdTitle',
  language: 'settings.language',
  preferences: 'settings.preferences',
};

/** The sections in their order, each with what is set there. */
export function useHubRows(chosen: SectionId) {
  const { t, i18n } = useTranslation();
  return (Object.keys(PANES) as SectionId[]).map((id) => ({
    id,
    label: t(LABELS[id], { sports: brandInfo.sportsSectionName }),
    value: id === 'language' ? (LOCALE_ENDONYMS[i18n.language.slice(0, 2) as Locale] ?? i18n.language) : null,
    isChosen: id === chosen,
  }));
}

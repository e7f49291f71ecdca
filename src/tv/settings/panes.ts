/*
 * Maps each section id to the component that draws its pane. The Record type makes the compiler
 * refuse an id without a pane as well as a key that is no SectionId, so a new id has to be entered
 * here too.
 */
import type { ComponentType } from 'react';
import type { SectionId } from '@/data/settings/sections';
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

export const PANES: Record<SectionId, ComponentType> = {
  account: AccountPane,
  playlists: PlaylistsPane,
  groups: GroupsPane,
  player: PlayerPane,
  trakt: TraktPane,
  homeLayout: HomeLayoutPane,
  matchday: CountriesPane,
  language: LanguagePane,
  preferences: PreferencesPane,
  about: AboutPane,
};

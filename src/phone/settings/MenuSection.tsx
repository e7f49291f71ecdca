/*
 * Builds the settings menu by joining two sources: useSettingsSections gives the order, labels and
 * current values, and ENTRIES adds the page, subtitle key and icon for a section's id. A press on
 * a row navigates to the page that was joined to it.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { type SectionId, useSettingsSections } from '@/data/settings/sections';
import { useTraktLinkText } from '@/data/settings/traktSettings';
import type { IconProps } from '@/drawings/LineIcon';
import { TraktLogo } from '@/drawings/traktMarks';
import { type RootStackParams, useRootNav } from '@/phone/shell/routes';
import {
  AudioTrackIcon,
  EpgIcon,
  GlobeIcon,
  HomeIcon,
  ListIcon,
  LockIcon,
  MatchDayIcon,
} from '@/phone/ui/icons';
import { IconTile, Row } from '@/phone/ui/Row';
import { Section } from '@/phone/ui/Section';
import { colors } from '@/phone/ui/theme';

/**
 * ENTRIES needs one of these for each section id except the two it excludes, so a newly added id
 * won't compile until it has a page, a subtitle and an icon.
 */
type Entry = { page: keyof RootStackParams; subKey: string; Icon: (props: IconProps) => ReactNode };

/** The account and what the app is stand on the page itself. */
const ENTRIES: Record<Exclude<SectionId, 'account' | 'about'>, Entry> = {
  playlists: { page: 'SettingsPlaylists', subKey: 'settings.playlistsSub', Icon: ListIcon },
  groups: { page: 'SettingsGroups', subKey: 'settings.groupsSub', Icon: EpgIcon },
  player: { page: 'SettingsPlayer', subKey: 'settings.playerSub', Icon: AudioTrackIcon },
  trakt: { page: 'SettingsConnections', subKey: 'settings.traktMenuSub', Icon: TraktLogo },
  homeLayout: { page: 'SettingsHomeLayout', subKey: 'settings.homeLayoutSub', Icon: HomeIcon },
  matchday: { page: 'SettingsMatchDay', subKey: 'settings.mdSub', Icon: MatchDayIcon },
  language: { page: 'SettingsLanguage', subKey: 'settings.languageHint', Icon: GlobeIcon },
  preferences: { page: 'SettingsPreferences', subKey: 'settings.preferencesSub', Icon: LockIcon },
};

/** What else can be set, each with a page of its own. */
export function MenuSection() {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  // When this is empty, the Trakt row falls back to its translated subKey, as the other rows do.
  const traktText = useTraktLinkText();
  // Filters and joins in one pass: an empty array drops the section, and the same check narrows id
  // so that ENTRIES[id] passes the type check.
  const rows = useSettingsSections().flatMap(({ id, label, value }) =>
    id === 'account' || id === 'about' ? [] : [{ id, label, value, ...ENTRIES[id] }],
  );
  // The cast on page is for the compiler alone; at run time navigate gets the entry's own page
  // name. The compiler therefore won't notice if an entry names a page that needs parameters.
  return (
    <Section hasIcons>
      {rows.map(({ id, label, value, page, subKey, Icon }) => (
        <Row
          key={id}
          leadsOn
          icon={
            <IconTile>
              <Icon size={18} color={colors.accent} />
            </IconTile>
          }
          title={label}
          sub={(id === 'trakt' && traktText) || t(subKey)}
          value={value}
          onPress={() => navigate(page as 'Settings')}
        />
      ))}
    </Section>
  );
}

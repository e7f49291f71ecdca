/*
 * Offers two of the preferences as a switch and a choice, and writes changes through the `save` it
 * is given.
 */
import { useTranslation } from 'react-i18next';
import type { usePreferencesEditor } from './usePreferencesEditor';

const REFRESH_HOURS = [6, 12, 24, 48];

/** Whether the next episode begins by itself, and how often the guide is fetched. */
export function useGeneralSettings({ preferences, save }: ReturnType<typeof usePreferencesEditor>) {
  const { t } = useTranslation();
  return {
    autoplay: {
      isOn: !!preferences?.autoplayNext,
      // Negates the value that `save` hands in, not the one that this render has read.
      toggle: () => void save(({ autoplayNext }) => ({ autoplayNext: !autoplayNext })),
    },
    guideRefresh: {
      options: REFRESH_HOURS.map((value) => ({ value, label: t('settings.epgHours', { n: value }) })),
      value: preferences?.epgUpdateHours ?? 0,
      choose: (hours: number) => void save(() => ({ epgUpdateHours: hours })),
    },
  };
}

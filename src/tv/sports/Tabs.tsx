import { useTranslation } from 'react-i18next';
import { ChipRow } from '@/tv/ui/ChipRow';
import { tvMetrics } from '@/tv/ui/theme';

type TabsProps<Tab extends string> = {
  /** In their order, with the keys of their names. */
  tabs: readonly (readonly [Tab, string])[];
  shown: Tab;
  onChoose: (tab: Tab) => void;
  hasTVPreferredFocus?: boolean;
};

/** The parts of a page, of which one shows. */
export function Tabs<Tab extends string>({ tabs, shown, onChoose, hasTVPreferredFocus }: TabsProps<Tab>) {
  const { t } = useTranslation();
  return (
    <ChipRow
      hasTVPreferredFocus={hasTVPreferredFocus}
      width={124}
      inset={tvMetrics.contentLeft}
      items={tabs.map(([id, label]) => ({ id, label: t(label), selected: id === shown }))}
      onItemSelect={({ index }) => onChoose(tabs[index]![0])}
      testID="tabs"
    />
  );
}

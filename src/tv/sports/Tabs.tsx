import { useTranslation } from 'react-i18next';
import { ChipRow } from '@/tv/ui/ChipRow';
import { tvMetrics } from '@/tv/ui/theme';

type TabsProps<Tab extends string> = {
  /** Text keys, in their order. */
  labels: Record<Tab, string>;
  shown: Tab;
  onChoose: (tab: Tab) => void;
  hasTVPreferredFocus?: boolean;
};

/** The parts of a page, of which one shows. */
export function Tabs<Tab extends string>({ labels, shown, onChoose, hasTVPreferredFocus }: TabsProps<Tab>) {
  const { t } = useTranslation();
  const tabs = Object.keys(labels) as Tab[];
  return (
    <ChipRow
      hasTVPreferredFocus={hasTVPreferredFocus}
      width={124}
      inset={tvMetrics.contentLeft}
      items={tabs.map((id) => ({ id, label: t(labels[id]), selected: id === shown }))}
      onItemSelect={({ index }) => onChoose(tabs[index]!)}
      testID="tabs"
    />
  );
}

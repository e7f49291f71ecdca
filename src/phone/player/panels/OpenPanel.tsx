import { usePageState } from '@/phone/player/pageState';
import { ChannelPanel } from './ChannelPanel';
import { GuidePanel } from './GuidePanel';

/** What a button over the full picture has opened. */
export function OpenPanel() {
  const panel = usePageState((state) => state.panel);
  if (panel === 'channels') return <ChannelPanel />;
  return panel === 'guide' ? <GuidePanel /> : null;
}

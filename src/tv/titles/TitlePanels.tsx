import type { SourceDto } from '@/api/contracts/titles';
import type { Trailer } from '@/data/titles/trailers';
import { SourcesPanel } from './SourcesPanel';
import { TrailerPanel } from './TrailerPanel';

type TitlePanelsProps = {
  panel: 'sources' | Trailer | null;
  title: string;
  copies: readonly SourceDto[];
  shown: SourceDto | null;
  onPick: (copy: SourceDto) => void;
  onClose: () => void;
};

/** What opens over the page of a title: its copies to choose from, or a trailer. */
export function TitlePanels({ panel, title, copies, shown, onPick, onClose }: TitlePanelsProps) {
  if (!panel) return null;
  if (panel !== 'sources') return <TrailerPanel title={title} trailer={panel} onClose={onClose} />;
  return <SourcesPanel title={title} sources={copies} active={shown} onPick={onPick} onClose={onClose} />;
}

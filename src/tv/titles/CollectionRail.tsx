/*
 * Shows the parts of a film collection as a rail of posters and opens a film's page on selection.
 * Without a collection the title is empty and the rail gets no cards.
 */
import { useEffect, useMemo } from 'react';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { warmCardImages } from '@/data/images/imageWarming';
import { openPage } from '@/tv/shell/shell';
import { CheckIcon } from '@/tv/ui/icons';
import { MediaRail, type MediaRailCard } from '@/tv/ui/MediaRail';
import { theme, tvMetrics } from '@/tv/ui/theme';

const WARMED = 12;

/** The films that belong together; a check marks those in the user's library. */
export function CollectionRail({ collection }: Pick<TitleDetailDto, 'collection'>) {
  const parts = collection?.parts;
  const cards = useMemo(
    () =>
      (parts ?? []).map(
        ({ tmdbId, name, year, posterUrl, inLibrary }): MediaRailCard => ({
          id: `${tmdbId}`,
          shape: 'poster',
          title: name,
          subtitle: year ? `${year}` : null,
          imageUrl: posterUrl,
          mark: inLibrary && <CheckIcon size={14} color={theme.colors.accent} />,
        }),
      ),
    [parts],
  );
  // Only the first 12 posters are requested ahead. What warmCardImages returns is handed to React
  // as the effect's cleanup.
  useEffect(() => warmCardImages((parts ?? []).slice(0, WARMED).map(({ posterUrl }) => posterUrl)), [parts]);
  return (
    <MediaRail
      title={collection?.name ?? ''}
      items={cards}
      inset={tvMetrics.overscanX}
      onItemSelect={({ index }) => {
        // Cards are made one for one from the parts, so a selected card proves that parts exist
        // and the index fits.
        const part = parts![index]!;
        // The film page expects a title, while a part carries its name.
        openPage('film', { film: { ...part, title: part.name } });
      }}
      testID="collection"
    />
  );
}

/*
 * Joins what is known of a title into one page: it picks each fact from the best source, fills the
 * frame, and adds the rails for trailers, people and collection. What differs between kinds comes
 * in as props, such as play, the last fact and the children. One panel state connects the parts:
 * the source line, the trailer button and the trailer rail set it, and the panels at the end draw
 * it.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { upgradeTmdbSize } from '@/data/images/images';
import { useTraktLook } from '@/data/links/traktLook';
import { buildMetaChips } from '@/data/metaChips';
import { trailersOf } from '@/data/titles/trailers';
import type { OpenTitle } from '@/data/titles/useTitle';
import type { WatchSubject } from '@/data/titles/watchSubject';
import { openPage } from '@/tv/shell/shell';
import { CollectionRail } from './CollectionRail';
import { PeopleRails } from './PeopleRails';
import { SourceLine } from './SourceLine';
import { TitleActions, type TitlePlay } from './TitleActions';
import { TitleFrame } from './TitleFrame';
import { TitleMissing } from './TitleMissing';
import { TitlePanels } from './TitlePanels';
import { TrailersRail } from './TrailersRail';
import { useTitlePanel } from './useTitlePanel';
import { WatchedMark } from './WatchedMark';

type TitlePageProps = {
  about: OpenTitle;
  qualityTag?: string | null;
  /** Behind the genres. */
  lastFact: string | false | null;
  credits?: string | false | null;
  isWatched: boolean;
  subject: WatchSubject;
  play: TitlePlay | null;
  /**
   * A translation key and not a text; it goes through t before it is shown.
   */
  noteKey: string | null;
  /** Before the rails. */
  children?: ReactNode;
};

/** What the pages of films and of series have in common. */
export function TitlePage(props: TitlePageProps) {
  const { about, qualityTag, lastFact, isWatched, subject, noteKey } = props;
  const { kind, card, listed, own, answer, detail, copies, shown, isMissing, name, title } = about;
  const { t } = useTranslation();
  const look = useTraktLook(card.tmdbId);
  // The panel is null, 'sources' or a trailer. The ref firstButton ends up on Play or, without it,
  // on the list button.
  const { panel, setPanel, closePanel, firstButton } = useTitlePanel();
  const trailers = trailersOf(detail);
  // A copy may still turn up. Until then the source line keeps its room and Play is shown with a
  // null start, unless the caller brings a play of its own.
  const isWaiting = about.isAwaited && !shown;
  // The button opens the first trailer, so a film with one trailer needs no rail, and with two it
  // gets a rail holding both. A series has no button and shows the rail from one trailer on.
  const hasTrailerButton = kind === 'movie' && trailers.length > 0;
  // The detail wins over the card, field by field, so the chips can show the card's values before
  // the detail is there. With ?? a rating of 0 in the detail is kept. Some cards have no genres at
  // all, hence the test with 'in'.
  const chips = buildMetaChips(t, {
    rating: detail?.rating ?? card.rating,
    year: detail?.year ?? card.year,
    quality: { tag: qualityTag, name: shown?.itemName ?? name },
    genres: detail?.genres ?? ('genres' in card ? card.genres : null),
    maxGenres: 3,
  });
  return (
    <>
      <TitleFrame
        title={title}
        originalTitle={detail?.originalTitle}
        mark={isWatched && <WatchedMark look={look} size={25} />}
        art={upgradeTmdbSize(detail?.backdropUrl ?? card.backdropUrl ?? card.posterUrl)}
        isPoster={!detail?.backdropUrl && !card.backdropUrl}
        facts={lastFact ? [...chips, { label: lastFact }] : chips}
        credits={props.credits}
        overview={detail?.overview ?? listed?.overview}
        isAwaited={about.isAwaited}
        notes={[
          card.tmdbId === null && t('tv.detail.unmatched'),
          isMissing && t('tv.detail.notInPlaylist'),
          noteKey && t(noteKey),
        ]}
        actions={
          <>
            {(shown || isWaiting) && (
              <SourceLine source={shown} count={copies.length} onChange={() => setPanel('sources')} />
            )}
            <TitleActions
              ref={firstButton}
              play={props.play ?? (isWaiting ? { label: t('tv.detail.play'), start: null } : null)}
              onTrailer={hasTrailerButton ? () => setPanel(trailers[0]!) : undefined}
              watched={{ isWatched, look, manage: () => openPage('watchState', { subject }) }}
              favorite={about.savedAs}
            />
          </>
        }
      >
        {!own && !isMissing && <TitleMissing answer={answer} />}
        {props.children}
        {trailers.length > (hasTrailerButton ? 1 : 0) && (
          <TrailersRail trailers={trailers} fallbackTitle={title} onOpen={setPanel} />
        )}
        <PeopleRails detail={detail} />
        <CollectionRail collection={detail?.collection} />
      </TitleFrame>
      <TitlePanels
        panel={panel}
        title={title}
        copies={copies}
        shown={shown}
        onPick={(copy) => {
          // The copy is chosen before the panel goes. A film just clears the panel, while a series
          // closes it the way onClose does.
          about.pick(copy);
          if (kind === 'movie') setPanel(null);
          else closePanel(); // the page has other episodes now
        }}
        onClose={closePanel}
      />
    </>
  );
}

/*
 * Asks for a sport, then a league, then a team, each within the same frame and as the same kind of
 * tiles. `useFirstFollows` holds the answers so far, and which of them is missing decides the
 * question that shows. The three small components each load their own offers, turn them into
 * tiles, and translate the picked index back into the offer's value.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import type { LeagueDto, TeamDto } from '@/api/contracts/sports';
import {
  useFirstFollows,
  useOfferedLeagues,
  useOfferedSports,
  useOfferedTeams,
} from '@/data/firstRun/firstFollows';
import { sportLabel } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { Crest } from '@/tv/ui/Crest';
import { TvButton } from '@/tv/ui/TvButton';
import { ChoiceTiles } from './ChoiceTiles';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

/** A league and a team to follow, so that their matches come first from the beginning. */
export function FavoritesStep({ step, onEnd }: StepProps) {
  const { t } = useTranslation();
  // `back` can be absent, and the frame then leaves its button out.
  const { sport, league, pickSport, pickLeague, pickTeam, back } = useFirstFollows(onEnd);
  // A plain function and not a component: a component defined here would be a new type on every
  // render, and React would mount the tiles anew each time.
  const frame = (title: string, subtitle: string | undefined, tiles: ReactNode) => (
    <StepFrame
      step={step}
      title={title}
      subtitle={subtitle}
      onEnd={onEnd}
      actions={
        <>
          <TvButton stretch size="large" label={t('tv.onboarding.finish')} onSelect={onEnd} />
          {back && <TvButton kind="ghost" label={t('common.back')} onSelect={back} />}
          <TvButton kind="ghost" label={t('tv.onboarding.skipForNow')} onSelect={onEnd} />
        </>
      }
    >
      {tiles}
    </StepFrame>
  );
  // The order of these checks is the order of the questions. The league's offers need the sport
  // and the team's need the league, so each is known by the time it is used.
  if (!sport) return frame(t('tv.onboarding.favSportTitle'), undefined, <Sports onPick={pickSport} />);
  if (!league) {
    return frame(
      t('tv.onboarding.favLeagueTitle'),
      t('tv.onboarding.favLeagueBody', { sport: sportLabel(t, sport) }),
      <Leagues sport={sport} onPick={pickLeague} />,
    );
  }
  return frame(
    t('tv.onboarding.favTeamTitle'),
    t('tv.onboarding.favTeamBody', { league: league.name }),
    <Teams league={league} onPick={pickTeam} />,
  );
}

function Sports({ onPick }: { onPick: (sport: string) => void }) {
  const { offers, isLoading } = useOfferedSports();
  // The tiles are mapped one to one from `offers`, so a picked index always has its offer. The
  // same holds for leagues and teams below.
  return (
    <ChoiceTiles
      isLoading={isLoading}
      items={offers.map(({ id, label }) => ({
        id,
        label,
        drawIcon: (color) => <SportIcon sport={id} size={26} color={color} />,
      }))}
      onPick={(index) => onPick(offers[index]!.id)}
    />
  );
}

function Leagues({ sport, onPick }: { sport: string; onPick: (league: LeagueDto) => void }) {
  const { offers, isLoading } = useOfferedLeagues(sport);
  return (
    <ChoiceTiles
      isLoading={isLoading}
      items={offers.map(withCrest)}
      onPick={(index) => onPick(offers[index]!.league)}
    />
  );
}

/**
 * The only one of the three with a text for no offers, so a league without teams says so by name.
 */
function Teams({ league, onPick }: { league: LeagueDto; onPick: (team: TeamDto) => void }) {
  const { t } = useTranslation();
  const { offers, isLoading } = useOfferedTeams(league.id);
  return (
    <ChoiceTiles
      isLoading={isLoading}
      items={offers.map(withCrest)}
      emptyText={t('tv.onboarding.favNoTeams', { league: league.name })}
      onPick={(index) => onPick(offers[index]!.team)}
    />
  );
}

/**
 * What a league's offer and a team's have in common, enough to draw either.
 */
type Offer = { id: string; label: string; crest: { url: string | null; name: string } };

const withCrest = ({ id, label, crest }: Offer) => ({
  id,
  label,
  // Ignores the colour that the tile passes, so unlike the sport's icon the crest is not told of
  // the focus.
  drawIcon: () => <Crest {...crest} size={26} />,
});

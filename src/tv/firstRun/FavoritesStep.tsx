import { type ReactNode, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { LeagueDto, TeamDto } from '@/api/contracts/sports';
import { setFollowed } from '@/data/follows';
import { useLeaguesOfSport, useTeamsOfLeague } from '@/data/sports/leagues';
import { useSportsCatalog } from '@/data/sports/matchDay';
import { canonicalSport, leagueCrestUrl, sportLabel } from '@/data/sports/sports';
import { SportIcon } from '@/drawings/SportIcon';
import { Crest } from '@/tv/ui/Crest';
import { TvButton } from '@/tv/ui/TvButton';
import { ChoiceTiles } from './ChoiceTiles';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

/** A league and a team to follow, so that their matches come first from the beginning. */
export function FavoritesStep({ step, onEnd }: StepProps) {
  const { t } = useTranslation();
  const [sport, setSport] = useState<string | null>(null);
  const [league, setLeague] = useState<LeagueDto | null>(null);
  const { data: catalog } = useSportsCatalog();
  const hasNothing = catalog?.length === 0;
  // Not every installation has a source for sports.
  useEffect(() => {
    if (hasNothing) onEnd();
  }, [hasNothing, onEnd]);
  const follow = (entityType: 'league' | 'team', { id, name }: LeagueDto | TeamDto) =>
    void setFollowed({ entityType, entityRef: id, label: name }, true).catch(() => {}); // it can be done on its page

  const frame = (title: string, subtitle: string | undefined, tiles: ReactNode, back?: () => void) => (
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
  if (!sport) return frame(t('tv.onboarding.favSportTitle'), undefined, <Sports onPick={setSport} />);
  if (!league) {
    const pick = (picked: LeagueDto) => {
      follow('league', picked);
      setLeague(picked);
    };
    return frame(
      t('tv.onboarding.favLeagueTitle'),
      t('tv.onboarding.favLeagueBody', { sport: sportLabel(t, sport) }),
      <Leagues sport={sport} onPick={pick} />,
      () => setSport(null),
    );
  }
  const pick = (picked: TeamDto) => {
    follow('team', picked);
    onEnd();
  };
  return frame(
    t('tv.onboarding.favTeamTitle'),
    t('tv.onboarding.favTeamBody', { league: league.name }),
    <Teams league={league} onPick={pick} />,
    () => setLeague(null),
  );
}

function Sports({ onPick }: { onPick: (sport: string) => void }) {
  const { t } = useTranslation();
  const { data, isLoading } = useSportsCatalog();
  const sports = Array.from(new Set(data?.map(({ sport }) => canonicalSport(sport))));
  return (
    <ChoiceTiles
      isLoading={isLoading}
      items={sports.map((id) => ({
        id,
        label: sportLabel(t, id),
        drawIcon: (color) => <SportIcon sport={id} size={26} color={color} />,
      }))}
      onPick={(index) => onPick(sports[index]!)}
    />
  );
}

function Leagues({ sport, onPick }: { sport: string; onPick: (league: LeagueDto) => void }) {
  const { data = [], isLoading } = useLeaguesOfSport(sport);
  return (
    <ChoiceTiles
      isLoading={isLoading}
      items={data.map((league) => ({
        id: league.id,
        label: league.name,
        drawIcon: () => <Crest url={leagueCrestUrl(league)} name={league.name} size={26} />,
      }))}
      onPick={(index) => onPick(data[index]!)}
    />
  );
}

function Teams({ league, onPick }: { league: LeagueDto; onPick: (team: TeamDto) => void }) {
  const { t } = useTranslation();
  const { data = [], isLoading } = useTeamsOfLeague(league.id);
  return (
    <ChoiceTiles
      isLoading={isLoading}
      items={data.map(({ id, name, shortName, badgeUrl }) => ({
        id,
        label: shortName || name,
        drawIcon: () => <Crest url={badgeUrl} name={name} size={26} />,
      }))}
      emptyText={t('tv.onboarding.favNoTeams', { league: league.name })}
      onPick={(index) => onPick(data[index]!)}
    />
  );
}

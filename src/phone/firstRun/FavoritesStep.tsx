/*
 * Leads through picking a sport, then a league, then a team to follow. useFirstFollows holds the
 * choices, and what has been chosen so far decides which of the three questions is shown. Each
 * question loads its offers through its own hook and shares one frame with the same buttons, and
 * Offers stands in for the list while it loads or has failed. A pick goes back to the hook, which
 * changes the choices and so the question.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { LeagueDto, TeamDto } from '@/api/contracts/sports';
import {
  useFirstFollows,
  useOfferedLeagues,
  useOfferedSports,
  useOfferedTeams,
} from '@/data/firstRun/firstFollows';
import { sportLabel } from '@/data/sports/sports';
import type { CrestProps } from '@/drawings/Crest';
import { balancedLines } from '@/native/motion';
import { SportDisc } from '@/phone/sports/ui/SportDisc';
import { Button } from '@/phone/ui/Button';
import { Loading, Problem } from '@/phone/ui/CardStates';
import { Crest } from '@/phone/ui/Crest';
import { Row } from '@/phone/ui/Row';
import { Section } from '@/phone/ui/Section';
import { space, text } from '@/phone/ui/theme';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

/** A league and a team to follow, so that their matches come first from the beginning. */
export function FavoritesStep({ onContinue }: StepProps) {
  const { t } = useTranslation();
  // onContinue goes into the hook too, so that it can end the step by itself; the buttons below
  // call it directly.
  const { sport, formerSport, league, pickSport, pickLeague, pickTeam, back } = useFirstFollows(onContinue);
  // The key makes each question a new StepFrame, so nothing the frame keeps, such as a scroll
  // position, carries over to the next. Next and skip both leave the whole step, not just the
  // question. The back link is there only when the hook gives a way back.
  const frame = (title: string, sub: string, offers: ReactNode) => (
    <StepFrame
      key={title}
      title={title}
      sub={sub}
      actions={
        <>
          <Button size="large" label={t('onboarding.next')} onPress={onContinue} />
          <View style={styles.links}>
            {back && <Button kind="link" label={t('common.back')} onPress={back} />}
            <Button kind="link" label={t('onboarding.skip')} onPress={onContinue} />
          </View>
        </>
      }
    >
      {offers}
      <Text style={styles.footnote}>{t('onboarding.favFootnote')}</Text>
    </StepFrame>
  );
  // The checks go from the first choice to the last, so clearing the sport leads back to the first
  // question. formerSport marks the earlier choice there after going back.
  if (!sport) {
    return frame(
      t('onboarding.favSportTitle'),
      t('onboarding.favSportBody'),
      <Sports chosen={formerSport} onPick={pickSport} />,
    );
  }
  // From here on the sport is known, which the list of leagues needs to load.
  if (!league) {
    return frame(
      t('onboarding.favLeagueTitle'),
      t('onboarding.favLeagueBody', { sport: sportLabel(t, sport) }),
      <Leagues sport={sport} onPick={pickLeague} />,
    );
  }
  return frame(
    t('onboarding.favTeamTitle'),
    t('onboarding.favTeamBody', { league: league.name }),
    <Teams league={league} onPick={pickTeam} />,
  );
}

/**
 * No matches are counted here, so each disc gets a live count of 0.
 */
function Sports({ chosen, onPick }: { chosen: string | null; onPick: (sport: string) => void }) {
  const { offers, ...state } = useOfferedSports();
  return (
    <Offers {...state}>
      <View style={styles.discs}>
        {offers.map(({ id, label }) => (
          <SportDisc
            key={id}
            sport={id}
            label={label}
            liveCount={0}
            isChosen={id === chosen}
            onPress={() => onPick(id)}
          />
        ))}
      </View>
    </Offers>
  );
}

/**
 * An offer wraps the league with what its row shows; only the league itself is passed on.
 */
function Leagues({ sport, onPick }: { sport: string; onPick: (league: LeagueDto) => void }) {
  const { offers, ...state } = useOfferedLeagues(sport);
  return (
    <Offers {...state}>
      <Named offers={offers} onPick={({ league }) => onPick(league)} />
    </Offers>
  );
}

/**
 * The note about having no teams is a child of Offers, so it shows only after a successful load.
 * The length is read even while loading, though, so offers has to be a list from the start.
 */
function Teams({ league, onPick }: { league: LeagueDto; onPick: (team: TeamDto) => void }) {
  const { t } = useTranslation();
  const { offers, ...state } = useOfferedTeams(league.id);
  return (
    <Offers {...state}>
      {offers.length === 0 ? (
        <Text style={styles.noTeams}>{t('onboarding.favNoTeams', { league: league.name })}</Text>
      ) : (
        <Named offers={offers} onPick={({ team }) => onPick(team)} />
      )}
    </Offers>
  );
}

/**
 * What a row needs, whatever it stands for. Leagues and teams add their own object to it.
 */
type Offer = { id: string; label: string; crest: Pick<CrestProps, 'url' | 'name'> };

/**
 * Generic so that onPick gets the full offer back, with its league or team, and not just the
 * fields a row shows.
 */
type NamedProps<Some> = { offers: readonly Some[]; onPick: (offer: Some) => void };

const Named = <Some extends Offer>({ offers, onPick }: NamedProps<Some>) => (
  <Section>
    {offers.map((offer) => (
      <Row
        key={offer.id}
        leadsOn
        icon={<Crest {...offer.crest} size={30} />}
        title={offer.label}
        onPress={() => onPick(offer)}
      />
    ))}
  </Section>
);

/**
 * Taken from the sports hook, but leagues and teams spread their state in here too, so the three
 * hooks must agree on these fields.
 */
type OffersProps = Omit<ReturnType<typeof useOfferedSports>, 'offers'> & { children: ReactNode };

/**
 * Loading comes before the problem, so a retry that sets isLoading replaces the old message with
 * the loading state.
 */
function Offers({ isLoading, problemKey, retry, children }: OffersProps) {
  if (isLoading) return <Loading />;
  if (!problemKey) return children;
  return (
    <Section>
      <Problem problemKey={problemKey} onRetry={retry} />
    </Section>
  );
}

const styles = StyleSheet.create({
  discs: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    alignSelf: 'center',
    maxWidth: 350, // three beside each other, on a tablet too: none stands alone
    gap: space.md,
    marginBottom: space.lg,
  },
  noTeams: { ...text.body, marginBottom: space.lg },
  footnote: { ...text.small, textAlign: 'center', ...balancedLines },
  links: { flexDirection: 'row', justifyContent: 'center', gap: space.md },
});

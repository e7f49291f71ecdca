/*
 * Gets the user a first playlist, or steps aside when there is one. It begins with a choice of
 * ways, from which the user goes to a form for their own list or to the free lists, and back again
 * by a link. Either way ends in `onContinue`, as does skipping. While it waits, or once a list is
 * found, only a spinner is drawn.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useFirstPlaylist } from '@/data/firstRun/firstPlaylist';
import { hasFreePlaylists, useFreePlaylists } from '@/data/firstRun/freePlaylists';
import { Touchable } from '@/native/touch/Touchable';
import { PlaylistFields } from '@/phone/settings/PlaylistFields';
import { Button } from '@/phone/ui/Button';
import { ChevronRightIcon, ListIcon, PlusIcon } from '@/phone/ui/icons';
import { Row } from '@/phone/ui/Row';
import { Section } from '@/phone/ui/Section';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

/** The first list, without which there is nothing to watch. One that is there already leads on by itself. */
export function PlaylistStep({ isReturn, onContinue }: StepProps) {
  const { t } = useTranslation();
  // `onContinue` is handed over here as well, for the form has no button of this step that would
  // lead on.
  const { form, found, isWaiting } = useFirstPlaylist(isReturn, onContinue);
  // Lives in the step itself, not in the views, so that each of them can be left for another.
  const [view, setView] = useState<'options' | 'own' | 'free'>('options');
  // The effect below hangs on this yes or no, not on the count: going from 1 list to 2 doesn't
  // lead on a second time.
  const isFound = found > 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once is enough
  useEffect(() => {
    if (isFound) onContinue();
  }, [isFound]);
  // This comes after the hooks, which must run in the same order at each draw. `isFound` belongs
  // here too, or the options would show for a moment before the effect leads on.
  if (isWaiting || isFound) {
    return <ActivityIndicator size="large" color={colors.accent} style={styles.waiting} />;
  }
  // One link for two places: in the form it follows the fields and scrolls with them, for the free
  // lists it stands in the actions below.
  const toOptions = (
    <Button kind="link" label={t('onboarding.playlistAllOptions')} onPress={() => setView('options')} />
  );
  // Functions, so that only the view on show is built. The type asks for one per view: a new name
  // in the state without an entry here won't compile.
  const views: Record<typeof view, () => ReactNode> = {
    // The second option is the only way to `free`. Without free lists, that view can't be reached.
    options: () => (
      <>
        <Option
          icon={<PlusIcon size={22} color={colors.accent} />}
          title={t('onboarding.playlistAdd')}
          sub={t('onboarding.playlistAddSub')}
          onPress={() => setView('own')}
        />
        {hasFreePlaylists && (
          <Option
            icon={<ListIcon size={22} color={colors.accent} />}
            title={t('onboarding.playlistDemo')}
            sub={t('onboarding.playlistDemoSub')}
            onPress={() => setView('free')}
          />
        )}
      </>
    ),
    own: () => (
      <View style={styles.form}>
        <PlaylistFields state={form} />
        {toOptions}
      </View>
    ),
    free: () => <FreeLists onAdded={onContinue} />,
  };
  // The `key` gives each view a frame of its own, so that one doesn't begin where another was
  // scrolled to. For `own` the actions are `false`, which `StepFrame` takes as none.
  return (
    <StepFrame
      key={view}
      title={t('onboarding.playlistTitle')}
      sub={t('onboarding.playlistSub')}
      actions={
        view === 'options' ? (
          <Button kind="link" label={t('onboarding.skipForNow')} onPress={onContinue} />
        ) : (
          view === 'free' && toOptions
        )
      }
    >
      {views[view]()}
    </StepFrame>
  );
}

/**
 * A component of its own, so that `useFreePlaylists` runs only while this view is open.
 */
function FreeLists({ onAdded }: { onAdded: () => void }) {
  const { t } = useTranslation();
  // Each list carries its own `isBusy` and `problemKey`, so trouble with one shows on its row and
  // the others stay as they are.
  const { lists, add } = useFreePlaylists(onAdded);
  return (
    <Section note={t('onboarding.playlistDemoNote')}>
      {lists.map(({ id, title, isBusy, problemKey }) => (
        <Row key={id} leadsOn title={title} problemKey={problemKey} isBusy={isBusy} onPress={() => add(id)} />
      ))}
    </Section>
  );
}

type OptionProps = { icon: ReactNode; title: string; sub: string; onPress: () => void };

const Option = ({ icon, title, sub, onPress }: OptionProps) => (
  <Touchable onPress={onPress} style={styles.option} pressedStyle={styles.pressed}>
    <View style={styles.icon}>{icon}</View>
    <View style={styles.texts}>
      <Text style={text.strong}>{title}</Text>
      <Text style={styles.sub}>{sub}</Text>
    </View>
    <ChevronRightIcon size={16} color={colors.textSecondary} />
  </Touchable>
);

const styles = StyleSheet.create({
  waiting: { flex: 1 },
  form: { gap: space.md, paddingBottom: space.md },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    marginBottom: 12,
    padding: space.md,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.lg,
    backgroundColor: colors.surface,
  },
  pressed: { backgroundColor: colors.surfaceRaised },
  icon: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: mradius.md,
    backgroundColor: colors.accentSoft,
  },
  texts: { flex: 1, minWidth: 0 },
  sub: { ...text.small, marginTop: 3 },
});

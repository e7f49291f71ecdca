/*
 * Draws the controls over a film or a replay: transport pills, the seek bar and a row of setting
 * buttons. What is focused comes from the zone and ids in the OSD store, and what the pills say
 * comes from the player state. A click goes back through clickControl, so this code changes
 * neither store itself.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useIsFollowed } from '@/data/follows';
import { SpringView } from '@/native/focus/SpringView';
import { onClick } from '@/native/onClick';
import { languageOf, rateText } from '@/playback/choiceRows';
import { type PlayerState, queueOf, type Tracks } from '@/playback/playerState';
import { trackLabel } from '@/playback/trackLabels';
import { useOnlineSubtitles, usePlaying } from '@/playback/usePlaying';
import { PlayIcon } from '@/tv/ui/icons';
import { text, theme } from '@/tv/ui/theme';
import { clickControl } from './clicks';
import { favoriteTarget } from './favorite';
import { buttonIds, transportIds } from './keys';
import { FIT_LABELS } from './menus';
import { type ButtonId, type TransportId, useOsd } from './osdStore';
import { ACTION_COLOURS, ACTION_ICONS, ACTION_LABELS, PauseIcon, Seek10Icon } from './playerIcons';
import { SeekBar } from './SeekBar';

/** What the remote does with a film. No focus of the page comes here: keys and clicks go through the player. */
export function FilmControls() {
  return (
    <View style={styles.controls}>
      <TransportRow />
      <SeekBar />
      <ButtonRow />
    </View>
  );
}

function TransportRow() {
  const { zone, transport } = useOsd();
  const state = usePlaying((whole) => whole);
  const { queueIndex } = state;
  // With five items in the queue this is 4, so prev is off at index 0 and next at index 4. A queue
  // of one has both off.
  const last = queueOf(state).length - 1;
  // Being off only changes how the pill looks; its press still goes to clickControl.
  const isOff = (id: TransportId) =>
    id === 'prev' ? queueIndex === 0 : id === 'next' && queueIndex === last;
  return (
    <View style={[styles.row, styles.transport, zone === 'seek' && styles.aside]}>
      {transportIds(state).map((id) => {
        // Both the zone and the id must match, since the store can still name a transport button
        // while another zone has the focus.
        const isFocused = zone === 'transport' && transport === id;
        return (
          <Pill
            key={id}
            isFocused={isFocused}
            isRound={id !== 'prev' && id !== 'next'}
            isOff={isOff(id)}
            onPress={() => clickControl({ zone: 'transport', transport: id })}
          >
            {(color) => <TransportFace id={id} color={color} isPaused={state.isPaused} />}
          </Pill>
        );
      })}
    </View>
  );
}

/**
 * Play and pause show what a press will do: the play icon while paused, the pause icon while
 * playing. Any id that is not handled above the text is taken for prev or next, so a new id needs
 * its own branch.
 */
function TransportFace({ id, color, isPaused }: { id: TransportId; color: string; isPaused: boolean }) {
  const { t } = useTranslation();
  if (id === 'playpause') return isPaused ? <PlayIcon color={color} /> : <PauseIcon color={color} />;
  if (id === 'seekback' || id === 'seekfwd') return <Seek10Icon color={color} back={id === 'seekback'} />;
  return (
    <Text numberOfLines={1} style={[styles.label, { color }]}>
      {t(id === 'prev' ? 'player.prevEpisode' : 'player.nextEpisode')}
    </Text>
  );
}

function ButtonRow() {
  const { t } = useTranslation();
  const { zone, button } = useOsd();
  const state = usePlaying((whole) => whole);
  // The hook has to run on every render, so NOTHING takes the place of a missing target.
  const isFavorite = useIsFollowed(favoriteTarget(state) ?? NOTHING);
  // Gives null while no online subtitle is chosen, which lets settingOf go on to the film's own
  // text tracks.
  const subtitle = useOnlineSubtitles(({ chosen }) => chosen && languageOf(chosen));
  return (
    <View style={styles.row}>
      {buttonIds(state).map((action) => {
        // As in the transport row, the zone counts too, so at most one pill in the two rows is
        // drawn as focused.
        const isFocused = zone === 'buttons' && button === action;
        // Only the favorite button can be lit, and focus wins over it: a focused icon takes the
        // pill's colour, since the accent is meant for the unfocused background.
        const isLit = action === 'favorite' && isFavorite;
        const Icon = action === 'live' ? LiveDot : ACTION_ICONS[action];
        const value = settingOf(action, state, subtitle, t);
        return (
          <Pill
            key={action}
            isFocused={isFocused}
            onPress={() => clickControl({ zone: 'buttons', button: action })}
          >
            {(color) => (
              <>
                {ACTION_COLOURS[action] && (
                  <View style={[styles.keyDot, { backgroundColor: ACTION_COLOURS[action] }]} />
                )}
                <Icon size={18} color={isLit && !isFocused ? colors.accent : color} />
                <View style={styles.texts}>
                  <Text numberOfLines={1} style={[styles.label, { color }]}>
                    {t(ACTION_LABELS[action])}
                  </Text>
                  {value && (
                    <Text numberOfLines={1} style={[styles.value, isFocused && { color }]}>
                      {value}
                    </Text>
                  )}
                </View>
              </>
            )}
          </Pill>
        );
      })}
    </View>
  );
}

/**
 * Takes the place of an icon but ignores the size and colour it is given, so the dot stays 8 wide
 * and in the live colour with or without focus.
 */
const LiveDot = () => <View style={styles.liveDot} />;

/**
 * Sits outside the component so that each render passes the same object.
 */
const NOTHING = { entityType: 'movie', entityRef: '' } as const;

type Translate = ReturnType<typeof useTranslation>['t'];

/**
 * The current value shown under a button's label, or null for no second line. There is no default
 * case: with strict null checks, a new ButtonId without a case fails to compile, because the
 * return type leaves out undefined.
 */
function settingOf(
  action: ButtonId,
  state: PlayerState,
  subtitle: string | null,
  t: Translate,
): string | null {
  switch (action) {
    case 'live':
    case 'favorite':
      return null;
    case 'audio':
      return selectedLabel(state.audio, t);
    case 'subtitle':
      // An online subtitle comes first, then the selected text track, and "off" only when neither
      // is there.
      return subtitle ?? selectedLabel(state.text, t) ?? t('player.off');
    case 'quality':
      // A height of 1080 reads "1080p". A picture that is missing or has no height yet reads as
      // auto.
      return state.picture?.height ? `${state.picture.height}p` : t('player.auto');
    case 'speed':
      return rateText(state.rate, t);
    case 'zoom':
      return t(FIT_LABELS[state.fit]);
  }
}

function selectedLabel({ tracks, selected }: Tracks, t: Translate): string | null {
  // Selected is matched with a track's own index, which need not be its place in the array. For
  // tracks with the indexes 3 and 5 and 5 selected, i is 1 and the numbered name says 2. No match
  // gives null.
  const i = tracks.findIndex(({ index }) => index === selected);
  return i < 0 ? null : trackLabel(tracks[i]!, t('player.trackN', { n: i + 1 }));
}

type PillProps = {
  isFocused: boolean;
  isRound?: boolean;
  isOff?: boolean;
  onPress: () => void;
  /**
   * A function, because the pill alone decides the colour from its focus and the content has to
   * follow it.
   */
  children: (color: string) => ReactNode;
};

/**
 * Focus is only drawn here, from a prop: the pill grows, changes its background and hands the
 * focus ink to its content. The click handler sits on the inner view.
 */
function Pill({ isFocused, isRound = false, isOff = false, onPress, children }: PillProps) {
  return (
    <SpringView scale={isFocused ? theme.focus.scale : 1} style={styles.place}>
      <View
        style={[styles.pill, isRound && styles.round, isFocused && styles.focused, isOff && styles.off]}
        {...onClick(onPress)}
      >
        {children(isFocused ? colors.focusInk : colors.textPrimary)}
      </View>
    </SpringView>
  );
}

/**
 * Must stand above the styles, which read it while the module loads. The components above use it
 * only when they render, so they may come earlier.
 */
const { colors, radius } = theme;

const styles = StyleSheet.create({
  controls: { gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  transport: { justifyContent: 'center', gap: 14 },
  aside: { opacity: 0.35 },
  /** Long words share the row. */
  place: { flexShrink: 1, minWidth: 0 },
  pill: {
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
    backgroundColor: colors.control,
  },
  round: { width: 44, height: 44, paddingHorizontal: 0 },
  focused: { backgroundColor: colors.focusRing },
  off: { opacity: 0.4 },
  keyDot: { width: 6, height: 6, borderRadius: 3 },
  liveDot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.live },
  label: { ...text.small, maxWidth: 240, fontWeight: '700' },
  texts: { flexShrink: 1, minWidth: 0 },
  value: { ...text.caption, maxWidth: 110 },
});

/*
 * Opens a player for a playback request and draws the whole playback screen: video, captions,
 * controls, menus, panel and messages. It also connects the remote, the Back key and the app state
 * to the player's handlers. The OSD store's `zone` decides which layers show and which keys can be
 * held, while the playback state supplies buffering, problems and missing tracks. The player must
 * be opened first, since the inner components mount only once it exists.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { SubtitleStyle } from '@/api/contracts/userData';
import { usePreferencesQuery } from '@/data/preferences';
import { useReminderToastStore } from '@/data/sports/reminderToasts';
import { onAppStateChange } from '@/native/appState';
import { useHardwareBack } from '@/native/back';
import { animation, linearGradient, transition } from '@/native/motion';
import { onClick } from '@/native/onClick';
import { type LongKey, useRemoteEvents, useTvRemoteKeys } from '@/native/remote';
import { Captions } from '@/native/video/Captions';
import { VideoView } from '@/native/video/VideoView';
import type { BrowserVideoEngine } from '@/native/video/videoEngine';
import { captionStyle } from '@/playback/captionStyle';
import { missingLines } from '@/playback/missingLines';
import { isFilmLike, type Player, shownMissing } from '@/playback/playerState';
import type { PlaybackRequest } from '@/playback/request';
import { ShownPlayer, usePlaying, usePreferredLanguages } from '@/playback/usePlaying';
import { REMINDER_WIDTH } from '@/tv/shell/TvReminderToastLayer';
import { FocusHolder } from '@/tv/ui/StateMessage';
import { shadow } from '@/tv/ui/shadow';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { clickBeside } from './clicks';
import { handleChannelKey, handleKey, handlePlayerBack } from './keys';
import { useLeaveHidden } from './leaveHidden';
import { Osd } from './Osd';
import { type OsdState, useOsd } from './osdStore';
import { PlayerMenu } from './PlayerMenu';
import { OkPanel } from './panel/OkPanel';
import { closePlayer, openPlayer, setAutoplayNext, setInFront } from './playing';
import { SUBTITLE_DRAWER_WIDTH } from './SubtitleDrawer';
import { UpNext } from './UpNext';

/** Plays over everything until the user leaves. */
export function TvPlayer({ request }: { request: PlaybackRequest }) {
  // Null during the first render, when only the background is drawn.
  const [player, setPlayer] = useState<Player | null>(null);
  // A layout effect opens the player before the first paint. For a new request React runs the
  // cleanup first, so the old player is closed before the next one opens. The cleanup holds on to
  // the player it opened itself and does not depend on the state, which may have moved on.
  useLayoutEffect(() => {
    const opened = openPlayer(request);
    setPlayer(opened);
    return () => closePlayer(opened);
  }, [request]);
  return (
    <View style={styles.screen} {...onClick(clickBeside)}>
      {player && (
        <ShownPlayer value={player}>
          <Shown player={player} />
        </ShownPlayer>
      )}
    </View>
  );
}

/**
 * Mounted only with a player, so its hooks need not deal with null. The video, the fade, the
 * captions and the layers follow each other in drawing order, each over the one before.
 */
function Shown({ player }: { player: Player }) {
  const { data: preferences } = usePreferencesQuery();
  usePreferredLanguages(player);
  // Autoplay counts as on until the preferences have loaded, and also when they leave it unset; an
  // explicit false is kept by `??`.
  useEffect(() => setAutoplayNext(preferences?.autoplayNext ?? true), [preferences]);
  useLeaveHidden();
  const longKeys = useLongKeys();
  useHardwareBack(handlePlayerBack);
  useRemoteEvents(handleKey, longKeys);
  useTvRemoteKeys(handleChannelKey);
  useEffect(() => onAppStateChange(setInFront), []);
  return (
    <>
      <KeyHolder />
      <VideoView engine={player.engine} />
      <Fade />
      <PlayerCaptions engine={player.engine} style={preferences?.subtitleStyle} />
      <Layers />
    </>
  );
}

/** The focus rests here while the player itself acts on the keys. */
const KeyHolder = () => (useOsd(({ zone }) => zone === 'panel') ? null : <FocusHolder />);

/**
 * These lists live outside the component so that each render passes on the same array, and a
 * comparison by identity sees a change only when the keys really differ.
 */
const NONE: readonly LongKey[] = [];
const ALONG_A_MENU: readonly LongKey[] = ['up', 'down'];
const ALONG_A_FILM: readonly LongKey[] = ['left', 'right'];

/** A key that can be held acts when it is let go, so a channel's keys never are. */
function useLongKeys() {
  // The menu is tested first because its rows can be held through for films and channels alike. On
  // a film, left and right can be held except in the button row, where `handleKey` has no use for
  // a long press and a plain one moves between buttons.
  const zone = useOsd((state) => state.zone);
  const isFilm = usePlaying(isFilmLike);
  if (zone === 'menu') return ALONG_A_MENU;
  return isFilm && zone !== 'buttons' ? ALONG_A_FILM : NONE;
}

/**
 * `isOsdVisible` alone is not enough: it may still be set while a menu or the panel is open, and
 * the controls must give way to those.
 */
const showsOsd = ({ isOsdVisible, zone }: OsdState) => isOsdVisible && !['menu', 'panel'].includes(zone);

/** Keeps texts readable over a bright picture. */
function Fade() {
  // The view stays mounted and changes only its opacity, so that the transition can run both when
  // it appears and when it goes.
  const isNeeded = useOsd((state) => showsOsd(state) || ['menu', 'panel', 'countdown'].includes(state.zone));
  return <View style={[styles.fade, !isNeeded && styles.hidden]} />;
}

/**
 * Keeps the captions clear of what lies over the picture: raised to 37 % above the controls, and
 * kept off the right side while the subtitle menu is open, so that its effect can be watched. The
 * covered width is the drawer's 452 plus the overscan beside it. Under the panel they are left
 * out.
 */
function PlayerCaptions({ engine, style }: { engine: BrowserVideoEngine; style?: SubtitleStyle | null }) {
  const isRaised = useOsd(showsOsd);
  const isHidden = useOsd(({ zone }) => zone === 'panel');
  const isTimed = useOsd(({ menu }) => menu?.kind === 'subtitle');
  if (isHidden) return null;
  return (
    <Captions
      engine={engine}
      textStyle={{ fontFamily: fonts.body, ...captionStyle(style) }}
      bottom={isRaised ? '37%' : undefined}
      coveredRight={isTimed ? SUBTITLE_DRAWER_WIDTH + tvMetrics.overscanX : 0}
    />
  );
}

/** What lies over the picture. */
function Layers() {
  const { t } = useTranslation();
  // Without a selector this component renders again on any change in the store. The other
  // components here select just what they need.
  const state = useOsd();
  const { zone, digits, toastKey } = state;
  // The reminder toast shares the upper right corner, so the typed digits move left by its width
  // while one is shown.
  const hasReminder = useReminderToastStore(({ toast }) => toast !== null);
  return (
    <>
      {zone !== 'panel' && <StreamState isOsdShown={showsOsd(state)} />}
      {!!digits && <Text style={[styles.digits, hasReminder && styles.besideReminder]}>{digits}</Text>}
      {showsOsd(state) && <Osd />}
      <OkPanel />
      <PlayerMenu />
      <UpNext />
      {toastKey && (
        <View style={styles.toastPlace}>
          <Text style={styles.toast}>{t(toastKey)}</Text>
        </View>
      )}
    </>
  );
}

/** Why there is no picture or no sound. */
function StreamState({ isOsdShown }: { isOsdShown: boolean }) {
  // A problem outranks the rest and replaces it. Without one, a missing picture is always
  // explained, but missing sound alone only while the controls are up, so that the text does not
  // cover a running picture. The spinner is left out when there is no picture to wait for.
  const { t } = useTranslation();
  const isBuffering = usePlaying((state) => state.isBuffering);
  const problem = usePlaying((state) => state.problem);
  const missing = usePlaying(shownMissing);
  const reasons = missing ? missingLines(missing, t).join(' ') : '';
  if (problem) {
    // This key is the fallback: when the picture is known to be missing, the specific reasons are
    // shown instead.
    const errorKey = problem === 'replaced' ? 'player.replaced' : 'player.errorGeneric';
    return (
      <View style={styles.centre}>
        <Text style={styles.error}>{missing?.picture ? reasons : t(errorKey)}</Text>
        <Text style={styles.hint}>{t('common.back')}</Text>
      </View>
    );
  }
  return (
    <>
      {missing && (missing.picture || isOsdShown) && (
        <View style={styles.centre}>
          <Text style={styles.missing}>{reasons}</Text>
        </View>
      )}
      {isBuffering && !missing?.picture && (
        <View style={[styles.centre, styles.lateSpinner]}>
          <ActivityIndicator size="large" color={colors.accent} />
          <Text style={styles.hint}>{t('player.buffering')}</Text>
        </View>
      )}
    </>
  );
}

const { colors, fonts, radius } = theme;
/**
 * Spread into both the digits and the toast. The toast sets its pill radius after the spread,
 * because the later property wins.
 */
const card = { borderRadius: radius.md, backgroundColor: 'rgba(19,19,22,0.94)' };

const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, zIndex: 100, overflow: 'hidden', backgroundColor: colors.bg },
  fade: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: '57%',
    // Nearly dark already where a channel's number and name stand.
    ...linearGradient('180deg, rgba(0,0,0,0) 0%, rgba(0,0,0,0.74) 36%, rgba(0,0,0,0.92) 100%'),
    ...transition('opacity', 160),
  },
  hidden: { opacity: 0 },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 12 },
  /** Most channels start before one would see it. */
  lateSpinner: animation({ from: { opacity: 0 } }, 140, { delayMs: 560 }),
  error: { ...text.heading, color: colors.danger },
  missing: { ...text.heading, ...shadow, maxWidth: '70%', textAlign: 'center' },
  hint: text.small,
  digits: {
    position: 'absolute',
    top: tvMetrics.overscanY,
    right: tvMetrics.overscanX,
    paddingHorizontal: 16,
    paddingVertical: 6,
    color: colors.accent,
    fontFamily: fonts.mono,
    fontSize: 36,
    fontWeight: '700',
    ...card,
  },
  besideReminder: { right: tvMetrics.overscanX + REMINDER_WIDTH + theme.spacing.sm },
  toastPlace: { position: 'absolute', left: 0, right: 0, bottom: 16, zIndex: 13, alignItems: 'center' },
  toast: {
    ...text.strong,
    paddingHorizontal: 18,
    paddingVertical: 8,
    fontWeight: '600',
    ...card,
    borderRadius: radius.pill,
  },
});

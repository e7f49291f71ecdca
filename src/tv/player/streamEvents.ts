/*
 * Translates events of the native video into player state, and settles which audio and text tracks
 * play. Track lists and preferred languages can arrive in either order, so both paths end in
 * applyWishes, which does nothing until the wishes are known. A kind of track that is settled, by
 * a wish or by the user's own choice, is left alone from then on.
 */
import type { VideoEvent } from '@/native/video/types';
import { audioChoice, type Choice, type TrackWishes, textChoice } from '@/playback/trackChoice';
import { engine, isLivePlayer, showToast, type Tracks, usePlayer, useProgress } from './playerStore';
import { finishItem, handleFailure } from './playing';
import { returnToLive } from './replaying';
import { scrobbleFirstStart } from './reporting';

/** What the stream tells becomes what the player shows. */
export function handleStreamEvent(event: VideoEvent) {
  switch (event.type) {
    case 'ready':
      return useProgress.setState({ durationSec: event.durationSec });
    case 'firstFrame':
      return usePlayer.setState({ isBuffering: false });
    case 'buffering':
      // What was tried again behind a message plays.
      return usePlayer.setState(
        event.isBuffering ? { isBuffering: true } : { isBuffering: false, errorKey: null },
      );
    case 'progress':
      // Stored first, because scrobbleFirstStart reads the length from this store and gives up
      // while it is 0.
      useProgress.setState({ positionSec: event.positionSec, durationSec: event.durationSec });
      return scrobbleFirstStart();
    case 'picture':
      return usePlayer.setState({ picture: event.picture });
    case 'audio':
    case 'text': {
      // The event's type is also the name of the state field, and spreading the old value keeps
      // isSettled when a new list comes.
      const { type, tracks, selected } = event;
      usePlayer.setState((state) => ({ [type]: { ...state[type], tracks, selected } }));
      return applyWishes();
    }
    case 'missing':
      return usePlayer.setState({ missing: event.missing });
    case 'fixed':
      return showToast('player.fixed');
    case 'failed':
      return handleFailure(event.reason);
    case 'ended': {
      const state = usePlayer.getState();
      // Asked before the live check, so a replay that ends always leads back to its channel.
      if (state.replay) returnToLive();
      else if (!isLivePlayer(state)) finishItem();
    }
  }
}

/** The languages that the user prefers; null until they are known. */
export function setTrackWishes(next: TrackWishes | null) {
  wishes = next;
  applyWishes();
}

/** From the menus: the stream keeps it. */
export function chooseAudio(index: number) {
  engine.selectAudio(index);
  usePlayer.setState(({ audio }) => ({ audio: { ...audio, selected: index, isSettled: true } }));
}

export function chooseText(index: number | null) {
  engine.selectText(index);
  usePlayer.setState(({ text }) => ({ text: { ...text, selected: index, isSettled: true } }));
}

let wishes: TrackWishes | null = null;

function applyWishes() {
  if (!wishes) return;
  const { audio, text } = usePlayer.getState();
  if (!audio.isSettled) {
    const choice = audioChoice(audio, wishes);
    if (choice.select != null) engine.selectAudio(choice.select);
    usePlayer.setState({ audio: after(audio, choice) });
  }
  if (!text.isSettled) {
    const choice = textChoice(text, wishes);
    // Null is a real choice here and turns the text off; only undefined leaves the engine as it
    // is.
    if (choice.select !== undefined) engine.selectText(choice.select);
    usePlayer.setState({ text: after(text, choice) });
  }
}

/**
 * The default steps in for undefined alone, so a null select is kept as the new selection.
 */
const after = (tracks: Tracks, { select = tracks.selected, isSettled }: Choice): Tracks => ({
  ...tracks,
  selected: select,
  isSettled,
});

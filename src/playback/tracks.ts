import type { SubtitleResultDto } from '@/api/contracts/integrations';
import type { PickedFile } from '@/native/pickFile';
import type { Cue } from '@/native/video/cueLists';
import { dropSubtitle, isSubtitleBusy, loadSubtitle, readSubtitleFile } from './onlineSubtitles';
import type { Player, Tracks } from './playerState';
import { audioChoice, type Choice, type TrackWishes, textChoice } from './trackChoice';

/** The languages that the user prefers; null until they are known. */
export function setWishes(player: Player, wishes: TrackWishes | null) {
  player.wishes = wishes;
  applyWishes(player);
}

/** The viewer's own choice: the stream keeps it. */
export function chooseAudio({ engine, state }: Player, index: number) {
  engine.selectAudio(index);
  state.setState(({ audio, chosen }) => ({
    audio: { ...audio, selected: index, isSettled: true },
    chosen: { ...chosen, audio: trackAt(audio, index) },
  }));
}

/** One of the stream's own subtitles or none, in place of those from elsewhere. */
export function chooseText(player: Player, index: number | null) {
  dropSubtitle(player.subtitles);
  player.engine.showSubtitles(null);
  selectText(player, index);
}

/** Subtitles from elsewhere. False when they can't be had, or when something else is wanted by then. */
export async function showSubtitle(player: Player, result: SubtitleResultDto): Promise<boolean> {
  if (isSubtitleBusy(player.subtitles)) return false;
  return showLines(player, await loadSubtitle(player.subtitles, result));
}

/** The same from a file of the device. */
export const showSubtitleFile = async (player: Player, file: PickedFile): Promise<boolean> =>
  showLines(player, await readSubtitleFile(player.subtitles, file));

function showLines(player: Player, lines: readonly Cue[] | null): boolean {
  if (!lines) return false;
  selectText(player, null);
  player.engine.showSubtitles(lines);
  return true;
}

export function setTextOffset({ engine, state }: Player, textOffsetMs: number) {
  engine.setTextOffset(textOffsetMs);
  state.setState({ textOffsetMs });
}

/** To whatever the stream has that nobody has chosen yet. */
export function applyWishes({ engine, state, wishes }: Player) {
  if (!wishes) return;
  const { audio, text, chosen } = state.getState();
  if (!audio.isSettled) {
    const choice = audioChoice(audio, wishes, chosen.audio);
    if (choice.select != null) engine.selectAudio(choice.select);
    state.setState({ audio: after(audio, choice) });
  }
  if (!text.isSettled) {
    const choice = textChoice(text, wishes, chosen.text);
    if (choice.select !== undefined) engine.selectText(choice.select);
    state.setState({ text: after(text, choice) });
  }
}

const after = (tracks: Tracks, { select = tracks.selected, isSettled }: Choice): Tracks => ({
  ...tracks,
  selected: select,
  isSettled,
});

function selectText({ engine, state }: Player, index: number | null) {
  engine.selectText(index);
  state.setState(({ text, chosen }) => ({
    text: { ...text, selected: index, isSettled: true },
    chosen: { ...chosen, text: index === null ? null : trackAt(text, index) },
  }));
}

const trackAt = ({ tracks }: Tracks, wanted: number) => tracks.find(({ index }) => index === wanted);

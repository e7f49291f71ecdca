import type { MediaPlaylist } from 'hls.js';
import { reasonFor } from './failure';
import { PlayerSource } from './playing/playerSource';
import { hasOnlyDolby } from './reading/pieceSounds';
import { type Stream, type StreamReports, shortLanguage } from './stream';
import { cueOf } from './subtitleFile';
import type { MediaTrack } from './types';

/** A picture that fails again so soon can't be mended. */
const RECOVERY_MS = 10_000;

/** What hls.js says at the start of a stream whose sound it can't use. */
const UNKNOWN_SOUND = ['manifestIncompatibleCodecsError', 'bufferAddCodecError', 'fragParsingError'];
/** Tables come first. */
const HEAD_BYTES = 100_000;

/** `onSilent` hears that its sound is none for the browser. */
export async function playHls(
  element: HTMLVideoElement,
  url: string,
  startPositionSec: number,
  reports: StreamReports,
  onSilent: () => void,
): Promise<Stream> {
  const { default: Hls, Events, ErrorTypes } = await import('hls.js');
  const canDolby = PlayerSource.isTypeSupported('audio/mp4; codecs="ac-3"');
  const hls = new Hls({
    startPosition: startPositionSec || -1,
    renderTextTracksNatively: false,
    enableCEA708Captions: false, // they would mix with the subtitles
    startFragPrefetch: true,
    backBufferLength: 30,
  });
  let recoveredAt = Number.NEGATIVE_INFINITY;
  let isOver = false;

  const reportAudio = () => reports.onAudio(hls.audioTracks.map(trackOf), indexOrNull(hls.audioTrack));
  // It names subtitles first and chooses among them next, which would undo a choice made in between.
  const reportText = () =>
    queueMicrotask(() => {
      if (!isOver) reports.onText(hls.subtitleTracks.map(trackOf), indexOrNull(hls.subtitleTrack));
    });
  for (const event of [Events.AUDIO_TRACKS_UPDATED, Events.AUDIO_TRACK_SWITCHED] as const)
    hls.on(event, reportAudio);
  for (const event of [Events.SUBTITLE_TRACKS_UPDATED, Events.SUBTITLE_TRACK_SWITCH] as const)
    hls.on(event, reportText);
  hls.on(Events.MANIFEST_PARSED, () => {
    const heights = new Set(hls.levels.map(({ height }) => height).filter((height) => height > 0));
    reports.onPicture({ heights: [...heights].sort((a, b) => b - a) });
  });
  hls.on(Events.LEVEL_SWITCHED, (_, { level }) =>
    reports.onPicture({ frameRate: hls.levels[level]?.frameRate || null }),
  );
  hls.on(Events.CUES_PARSED, (_, { track, cues }) => {
    // The default track's cues come under another name than those of the others.
    const index =
      track === 'default'
        ? hls.subtitleTracks.findIndex((other) => other.default)
        : Number(track.replace(/\D/g, ''));
    reports.onCues(index, (cues as VTTCue[]).map(cueOf));
  });
  const handOver = () => {
    if (!isOver) queueMicrotask(onSilent); // it can't be closed while it tells something
    isOver = true;
  };
  const onPiece = (_: unknown, { payload }: { payload: ArrayBuffer }) => {
    hls.off(Events.FRAG_LOADED, onPiece); // the first one tells
    if (!canDolby && hasOnlyDolby(new Uint8Array(payload).subarray(0, HEAD_BYTES))) handOver();
  };
  hls.on(Events.FRAG_LOADED, onPiece);
  hls.on(Events.ERROR, (_, { fatal, type, details, response }) => {
    if (isOver) return;
    const isUnknown = UNKNOWN_SOUND.includes(details) && element.readyState === 0;
    if (isUnknown) return handOver();
    if (!fatal) return;
    const isAgain = Date.now() - recoveredAt < RECOVERY_MS;
    if (type !== ErrorTypes.MEDIA_ERROR || isAgain) return reports.onBroken(reasonFor(response?.code));
    recoveredAt = Date.now();
    hls.recoverMediaError();
  });

  hls.loadSource(url);
  hls.attachMedia(element);
  return {
    selectAudio: (index) => {
      hls.audioTrack = index;
    },
    selectText: (index) => {
      hls.subtitleTrack = index ?? -1;
    },
    seek: (positionSec) => {
      element.currentTime = positionSec;
    },
    close: () => {
      isOver = true;
      hls.destroy();
    },
  };
}

const trackOf = ({ lang, name, channels }: MediaPlaylist, index: number): MediaTrack => ({
  index,
  language: shortLanguage(lang),
  title: name || null,
  channels: Number.parseInt(channels ?? '', 10) || null,
});

const indexOrNull = (index: number) => (index < 0 ? null : index);

/*
 * Draws the row of keys along the upper edge, chosen by what plays and how wide the window is. A
 * channel has its back key on the left and, when wide, the keys for the lists; a film has its
 * title and a close key at the far right. Some keys act on the player, others change the page
 * state, which opens a panel or a sheet or locks the page. Titles and Star read what they need
 * from the stores themselves.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { setFollowed, useIsFollowed } from '@/data/follows';
import { channelSavedAs } from '@/data/savedAs';
import { hasSmallWindow } from '@/native/video/abilities';
import {
  AudioTrackIcon,
  BackIcon,
  CloseIcon,
  EpgIcon,
  ListIcon,
  LockIcon,
  PipIcon,
  StarIcon,
  SubtitlesIcon,
  VolumeIcon,
  VolumeMuteIcon,
} from '@/phone/ui/icons';
import { colors, space, text } from '@/phone/ui/theme';
import { setMuted } from '@/playback/controls';
import { currentItem, isFilmLike, replayOf } from '@/playback/playerState';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { FlatIcon } from './FlatIcon';
import { pressBack } from './leaving';
import { openPanel, openSheet, setLocked, touchControls } from './pageState';

type BarProps = { isWide: boolean; side: number };

export function TopBar({ isWide, side }: BarProps) {
  const { t } = useTranslation();
  const player = usePlayer();
  const isFilm = usePlaying(isFilmLike);
  const isMuted = usePlaying((state) => state.isMuted);
  const channel = usePlaying((state) => state.channel);
  // Spread into the icons, so a colour given after it wins, as with the muted sign in the accent
  // colour.
  const icon = { size: isWide ? 22 : 20, color: colors.textPrimary };
  // Upright, a film can have six keys here: mute, audio, subtitles, small window, lock and close.
  // At 38 they take 228 px and leave the rest to the title; at 44 it would be 264.
  const width = isWide ? 44 : 38;
  // Shared by the back key of a channel and the close key of a film, so both leave in the same
  // way.
  const goBack = () => pressBack(player);
  return (
    <View style={[styles.bar, { paddingHorizontal: side }]}>
      {!isFilm && (
        <FlatIcon label={t('common.back')} onPress={goBack}>
          <BackIcon color={colors.textPrimary} />
        </FlatIcon>
      )}
      <View style={styles.titles}>{(isFilm || isWide) && <Titles />}</View>
      {!isFilm && isWide && (
        <>
          <FlatIcon label={t('m.player.channels')} width={width} onPress={() => openPanel('channels')}>
            <ListIcon {...icon} />
          </FlatIcon>
          <FlatIcon label={t('m.player.guide')} width={width} onPress={() => openPanel('guide')}>
            <EpgIcon {...icon} />
          </FlatIcon>
        </>
      )}
      <FlatIcon
        label={t(isMuted ? 'm.player.unmute' : 'm.player.mute')}
        width={width}
        onPress={() => {
          touchControls();
          // The new value is the opposite of the one last drawn, which is also the one that the
          // key's label and icon show.
          setMuted(player, !isMuted);
        }}
      >
        {isMuted ? <VolumeMuteIcon {...icon} color={colors.accent} /> : <VolumeIcon {...icon} />}
      </FlatIcon>
      <FlatIcon label={t('player.audioMenu')} width={width} onPress={() => openSheet('audio')}>
        <AudioTrackIcon {...icon} />
      </FlatIcon>
      <FlatIcon label={t('player.subtitleMenu')} width={width} onPress={() => openSheet('text')}>
        <SubtitlesIcon {...icon} />
      </FlatIcon>
      {!isFilm && channel && <Star channel={channel} size={icon.size} width={width} />}
      {isFilm && hasSmallWindow && (
        <FlatIcon label={t('m.player.pip')} width={width} onPress={() => player.engine.openSmallWindow()}>
          <PipIcon {...icon} />
        </FlatIcon>
      )}
      <FlatIcon label={t('m.player.lock')} width={width} onPress={() => setLocked(true)}>
        <LockIcon open {...icon} />
      </FlatIcon>
      {isFilm && (
        <FlatIcon label={t('m.player.close')} width={width} onPress={goBack}>
          <CloseIcon {...icon} />
        </FlatIcon>
      )}
    </View>
  );
}

/** The channel; or the film, and of a replay the programme with its channel. */
function Titles() {
  const channel = usePlaying((state) => state.channel?.name);
  // Picks out just the title, so other changes of the state don't redraw the text.
  const film = usePlaying((state) => currentItem(state)?.title);
  // The programme of a replay comes before the title of the item, and that before the channel's
  // name. Only null or undefined falls through to the next; an empty title would be kept.
  const replay = usePlaying(replayOf);
  return (
    <>
      <Text numberOfLines={1} style={text.strong}>
        {replay?.programme.title ?? film ?? channel}
      </Text>
      {replay && (
        <Text numberOfLines={1} style={text.caption}>
          {replay.channel.name}
        </Text>
      )}
    </>
  );
}

function Star({ channel, size, width }: { channel: ChannelDto; size: number; width: number }) {
  const { t } = useTranslation();
  // The follow is stored under what channelSavedAs makes of the channel. Reading and setting must
  // use the same target, or the star wouldn't match what was saved.
  const target = channelSavedAs(channel);
  const isSaved = useIsFollowed(target);
  // Sets no state of its own: the star is drawn from useIsFollowed alone. The empty catch keeps a
  // failed save from becoming an unhandled rejection.
  const toggle = () => {
    touchControls();
    setFollowed(target, !isSaved).catch(() => {}); // the star goes back
  };
  return (
    <FlatIcon label={t(isSaved ? 'm.player.unfavorite' : 'm.player.favorite')} width={width} onPress={toggle}>
      <StarIcon size={size} filled={isSaved} color={isSaved ? colors.accent : colors.textPrimary} />
    </FlatIcon>
  );
}

/**
 * The titles' box is there even when empty, as for a channel in an upright window, and pushes the
 * keys to the right. With minWidth 0 a long title is cut short and can't push them out of the row.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center' },
  titles: { flex: 1, minWidth: 0, paddingHorizontal: space.sm },
});

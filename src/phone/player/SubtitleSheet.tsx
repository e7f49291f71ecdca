/*
 * Offers the subtitles in a sheet: the timing keys on top, and below them either the viewer's own
 * list or the one from online. Whether the sheet is open is held in the page state, whether the
 * online list shows is held locally. A choice goes to the player through the playback functions,
 * and the marks on the rows are read back from its state and from the online subtitles.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { pickFile } from '@/native/pickFile';
import { BottomSheet } from '@/phone/ui/BottomSheet';
import { colors, space, text } from '@/phone/ui/theme';
import { trackRows } from '@/playback/choiceRows';
import { isFilmLike } from '@/playback/playerState';
import { chooseText, showSubtitleFile } from '@/playback/tracks';
import { useOnlineSubtitles, usePlayer, usePlaying } from '@/playback/usePlaying';
import { Choice, ChoiceList } from './ChoiceList';
import { OnlineSubtitleList } from './OnlineSubtitleList';
import { closeSheet, usePageState } from './pageState';
import { SubtitleTiming } from './SubtitleTiming';

export function SubtitleSheet() {
  const { t } = useTranslation();
  // One field names the open sheet, so setting it to another value closes this one.
  const isOpen = usePageState(({ sheet }) => sheet === 'text');
  return (
    <BottomSheet isTall isOpen={isOpen} onClose={closeSheet} title={t('player.subtitleMenu')}>
      <Subtitles />
    </BottomSheet>
  );
}

/** Begins with the first list each time that the sheet opens. */
function Subtitles() {
  // Sits below BottomSheet and not in SubtitleSheet, which stays mounted while closed and would
  // keep the online list open for next time.
  const [showsOnline, setShowsOnline] = useState(false);
  return (
    <>
      <SubtitleTiming />
      {showsOnline ? (
        <OnlineSubtitleList onBack={() => setShowsOnline(false)} />
      ) : (
        <OwnList onOpenOnline={() => setShowsOnline(true)} />
      )}
    </>
  );
}

/** Those of the stream, then the ways to others. */
function OwnList({ onOpenOnline }: { onOpenOnline: () => void }) {
  const { t } = useTranslation();
  const player = usePlayer();
  // The id of each row made from these is turned back by Number into the index that chooseText
  // takes.
  const tracks = usePlaying((state) => state.text);
  // Only something film-like gets the online and the file rows; a live channel has just its own
  // tracks and "off".
  const isFilm = usePlaying(isFilmLike);
  const { isOffered, chosen, fileName, errorKey } = useOnlineSubtitles((subtitles) => subtitles);
  // With an online text or a file in use, the stream's own selection may well be null. Without
  // this check "off" would then be marked although subtitles are showing.
  const isFromOutside = chosen !== null || fileName !== null;
  // Null stands for "off". The sheet closes right away, without waiting for the track to change.
  const choose = (index: number | null) => {
    chooseText(player, index);
    closeSheet();
  };
  // Nothing picked leaves all as it was. If the file can't be shown the sheet stays open, and with
  // it the line for an error; only success closes it.
  const chooseFile = async () => {
    const file = await pickFile('.srt,.vtt');
    if (file && (await showSubtitleFile(player, file))) closeSheet();
  };
  return (
    <ChoiceList>
      {errorKey && <Text style={styles.error}>{t(errorKey)}</Text>}
      <Choice
        label={t('player.off')}
        isActive={!isFromOutside && tracks.selected === null}
        onPress={() => choose(null)}
      />
      {trackRows(tracks, t).map(({ id, ...row }) => (
        <Choice key={id} {...row} onPress={() => choose(Number(id))} />
      ))}
      {isFilm && (
        <View style={styles.fromOutside}>
          {isOffered && (
            <Choice
              label={t('settings.onlineSubtitles')}
              detail={chosen?.release ?? chosen?.fileName}
              isActive={chosen !== null}
              leadsOn
              onPress={onOpenOnline}
            />
          )}
          <Choice
            label={t('player.localSubtitle')}
            detail={fileName ?? undefined}
            isActive={fileName !== null}
            onPress={chooseFile}
          />
        </View>
      )}
    </ChoiceList>
  );
}

const styles = StyleSheet.create({
  error: { ...text.error, paddingHorizontal: space.md },
  fromOutside: {
    marginTop: space.sm,
    paddingTop: space.sm,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.outline,
  },
});

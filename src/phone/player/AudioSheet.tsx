/*
 * Draws the menu in which a sound track of what plays is picked. The rows are built from the
 * player's audio state, and whether the sheet is open is read from the `sheet` field of the page
 * state. A choice goes to the player first and then closes the sheet.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { BottomSheet } from '@/phone/ui/BottomSheet';
import { space, text } from '@/phone/ui/theme';
import { trackRows } from '@/playback/choiceRows';
import { chooseAudio } from '@/playback/tracks';
import { usePlayer, usePlaying } from '@/playback/usePlaying';
import { Choice, ChoiceList } from './ChoiceList';
import { closeSheet, usePageState } from './pageState';

export function AudioSheet() {
  const { t } = useTranslation();
  const player = usePlayer();
  const isOpen = usePageState(({ sheet }) => sheet === 'audio');
  const rows = trackRows(
    usePlaying((state) => state.audio),
    t,
  );
  // The row ids are strings for React's keys and the track index at once: a press on the row with
  // id '2' ends in chooseAudio(player, 2).
  const choose = (index: number) => {
    chooseAudio(player, index);
    closeSheet();
  };
  return (
    <BottomSheet isOpen={isOpen} onClose={closeSheet} title={t('player.audioMenu')}>
      <ChoiceList>
        {rows.map(({ id, ...row }) => (
          <Choice key={id} {...row} onPress={() => choose(Number(id))} />
        ))}
        {rows.length === 0 && (
          <>
            <Choice label={t('m.player.defaultTrack')} isActive onPress={closeSheet} />
            <Text style={styles.note}>{t('player.noAudioTracks')}</Text>
          </>
        )}
      </ChoiceList>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ note: { ...text.small, padding: space.md } });

/*
 * Joins a bar that names the day, the programmes of that day, and a sheet to pick another. The
 * days come from `useDayChoices` for the channel, and the id of the chosen one is turned into the
 * offset that the list loads by.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useDayChoices } from '@/data/guide/dayChoices';
import { ChoiceSheet } from '@/phone/ui/ChoiceSheet';
import { GroupBar } from '@/phone/ui/GroupBar';
import { ProgrammeList, type ProgrammeListProps } from './ProgrammeList';

/**
 * The id of a day is its offset written as text, so this becomes 0. Each channel's choices must
 * contain it, for it is what a missing day falls back to.
 */
const TODAY = '0';

/** The programmes of a channel, day by day. */
export function ChannelGuide(props: ProgrammeListProps) {
  const { t } = useTranslation();
  const days = useDayChoices(props.channel);
  const [chosenId, choose] = useState(TODAY);
  const [isChoosing, setChoosing] = useState(false);
  // Another channel may offer fewer.
  const day = days.find(({ id }) => id === chosenId) ?? days.find(({ id }) => id === TODAY)!;
  return (
    <>
      <GroupBar label={day.label} onPress={() => setChoosing(true)} />
      <ProgrammeList key={`${props.channel.id} ${day.id}`} offset={Number(day.id)} {...props} />
      <ChoiceSheet
        isOpen={isChoosing}
        title={t('m.player.selectDay')}
        choices={days}
        selectedId={day.id}
        onChoose={choose}
        onClose={() => setChoosing(false)}
      />
    </>
  );
}

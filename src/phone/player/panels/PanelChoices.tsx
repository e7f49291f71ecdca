/*
 * Draws a column of radio rows and reports the id of a pressed one. The list gets drawing and size
 * functions that are the same at each render, so the chosen id and the handler travel to the rows
 * through a context instead.
 */
import { createContext, memo, use, useMemo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useSteady } from '@/app/useSteady';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { colors, space, text } from '@/phone/ui/theme';

type Choice = { id: string; label: string };

type PanelChoicesProps = {
  choices: readonly Choice[];
  chosenId: string;
  onChoose: (id: string) => void;
  label: string;
};

/** The left column of a panel. It opens at what is chosen, and shows that there are others before it. */
export function PanelChoices({ choices, chosenId, onChoose, label }: PanelChoicesProps) {
  const choose = useSteady(onChoose);
  // Counts from 0, and is -1 for an unknown id. With 3, the list starts at the id of choice 2;
  // with 0 or -1 the index below is -1 or -2, which finds nothing, so startId is undefined.
  const chosen = choices.findIndex(({ id }) => id === chosenId);
  return (
    <Chosen value={useMemo(() => ({ chosenId, choose }), [chosenId, choose])}>
      <ScrollList
        items={choices}
        sizeOf={choiceHeight}
        drawItem={drawChoice}
        startId={choices[chosen - 1]?.id}
        label={label}
      />
    </Chosen>
  );
}

/**
 * Told to the list by choiceHeight and set on the row by its style; both have to stay equal.
 */
const HEIGHT = 48;

const choiceHeight = () => HEIGHT;
const drawChoice = (choice: Choice) => <ChoiceRow choice={choice} />;

/**
 * Null outside the provider, so a ChoiceRow can be drawn only inside PanelChoices.
 */
const Chosen = createContext<{ chosenId: string; choose: (id: string) => void } | null>(null);

const ChoiceRow = memo(function ChoiceRow({ choice: { id, label } }: { choice: Choice }) {
  // Reading the context redraws a row on a new choice, though memo sees the same item.
  const { chosenId, choose } = use(Chosen)!;
  const isChosen = id === chosenId;
  return (
    <Touchable role="radio" checked={isChosen} onPress={() => choose(id)} style={styles.row}>
      <Text numberOfLines={1} style={[text.body, isChosen ? styles.chosen : styles.other]}>
        {label}
      </Text>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  row: { width: '100%', height: HEIGHT, justifyContent: 'center', paddingRight: space.md },
  chosen: { color: colors.accent, fontWeight: '700' },
  other: { color: colors.textSecondary },
});

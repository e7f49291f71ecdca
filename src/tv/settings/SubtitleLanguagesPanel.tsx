/*
 * Lets the user pick subtitle languages from a long list and saves them as an ordered list of
 * codes. Three columns work together: letters that move the focus in the list, the languages that
 * are switched on and off, and the count with the buttons. Changes stay in the hook until they are
 * saved, so closing the panel doesn't send them. The panel closes after a save that succeeded.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { MAX_OPEN_SUBTITLE_LANGUAGES, type OpenSubtitlesLanguagesDto } from '@/api/contracts/integrations';
import { useSubtitleLanguages } from '@/data/settings/subtitleLanguages';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { FocusList } from '@/native/list/FocusList';
import { CheckIcon } from '@/tv/ui/icons';
import { Panel } from '@/tv/ui/Panel';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { paneStyles } from './Pane';

type SubtitleLanguagesPanelProps = {
  options: OpenSubtitlesLanguagesDto['items'];
  chosen: readonly string[];
  isBusy: boolean;
  errorKey: string | null;
  /**
   * Resolving to false keeps the panel open, with the choice intact and `errorKey` there to say
   * why.
   */
  onSave: (codes: string[]) => Promise<boolean>;
  onClose: () => void;
};

/** Chooses languages in the order in which they are wanted. The letters lead through the long list. */
export function SubtitleLanguagesPanel(props: SubtitleLanguagesPanelProps) {
  const { options, chosen, isBusy, errorKey, onSave, onClose } = props;
  const { t } = useTranslation();
  const { codes, rows, toggle } = useSubtitleLanguages(options, chosen);
  // Starts at the first chosen language in the order of `options`, not in the order of preference:
  // with options de, en, fr and fr, en chosen, it is en. With nothing chosen the id is undefined.
  // The nonce goes up on each letter press, because the same letter twice gives the same id and
  // would otherwise change nothing for the list.
  const [jump, setJump] = useState<{ id?: string; nonce: number }>({
    id: options.find(({ code }) => chosen.includes(code))?.code,
    nonce: 0,
  });
  const save = async () => {
    // An empty choice isn't sent; the column with the buttons already asks for a language then.
    // `onSave` is awaited, so the panel stays up while it runs.
    if (codes.length > 0 && (await onSave(codes))) onClose();
  };
  return (
    <Panel wide title={t('settings.openSubLanguages')} onClose={onClose}>
      <Text style={paneStyles.info}>
        {t('settings.openSubLanguagePriorityHint', { max: MAX_OPEN_SUBTITLE_LANGUAGES })}
      </Text>
      <View style={styles.columns}>
        <FocusList
          items={lettersOf(options)}
          lineSize={34}
          columns={3}
          drawItem={drawLetter}
          onItemSelect={({ id }) =>
            setJump(({ nonce }) => ({
              id: options.find((option) => letterOf(option) === id)?.code,
              nonce: nonce + 1,
            }))
          }
          style={styles.letters}
        />
        <FocusList
          hasTVPreferredFocus
          items={rows}
          startId={jump.id}
          focusNonce={jump.nonce}
          lineSize={ROW}
          drawItem={drawLanguage}
          onItemSelect={({ index }) => toggle(rows[index]!)}
          style={styles.languages}
          testID="subtitle-languages"
        />
        <TVFocusGuideView autoFocus style={styles.actions}>
          <Text style={styles.count}>{`${codes.length}/${MAX_OPEN_SUBTITLE_LANGUAGES}`}</Text>
          {codes.length === 0 && <Text style={paneStyles.error}>{t('settings.openSubChooseLanguage')}</Text>}
          {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
          <TvButton stretch busy={isBusy} label={t('settings.save')} onSelect={save} />
          <TvButton stretch kind="ghost" label={t('common.cancel')} onSelect={onClose} />
        </TVFocusGuideView>
      </View>
    </Panel>
  );
}

/**
 * `Array.from` splits by code point, so a character outside the basic plane isn't cut in half. '
 * español' gives 'E', and a blank name gives '#'.
 */
const letterOf = ({ name }: { name: string }) => (Array.from(name.trim())[0] ?? '#').toLocaleUpperCase();

/**
 * A `Set` keeps the order of first appearance, so the letters follow the options: Danish, Dutch,
 * English give D, E. A press finds its language through the same `letterOf`, so each letter shown
 * has a match.
 */
const lettersOf = (options: readonly { name: string }[]) =>
  Array.from(new Set(options.map(letterOf)), (id) => ({ id }));

/**
 * The line height told to the list. A row is drawn 4 lower, at 46, which leaves the gap between
 * rows.
 */
const ROW = 50;

const drawLetter = ({ id }: { id: string }, focused: boolean) => (
  <View style={[styles.letter, focused && styles.focused]}>
    <Text style={[text.strong, focused && styles.ink]}>{id}</Text>
  </View>
);

/**
 * `id` has to be the language code, because a jump passes a code to the list as `startId`.
 */
type LanguageRow = { id: string; name: string; hint: string; isChosen: boolean; isFree: boolean };

/**
 * The focused style comes last and sets the opacity back to 1, so a faint row is fully legible
 * while it has the focus.
 */
const drawLanguage = ({ name, hint, isChosen, isFree }: LanguageRow, focused: boolean) => (
  <View style={[styles.row, !isFree && styles.faint, focused && styles.focused]}>
    <View style={styles.names}>
      <Text numberOfLines={1} style={[text.strong, isChosen && styles.chosen, focused && styles.ink]}>
        {name}
      </Text>
      <Text style={[text.caption, focused && styles.ink]}>{hint}</Text>
    </View>
    {isChosen && <CheckIcon size={15} color={focused ? theme.colors.focusInk : theme.colors.accent} />}
  </View>
);

/**
 * The letters' width is three columns of 34, the line size of their list: 3 × 34 = 102. A letter
 * of 32 leaves 2 between neighbours.
 */
const styles = StyleSheet.create({
  columns: { height: 320, flexDirection: 'row', gap: theme.spacing.lg, marginTop: theme.spacing.md },
  letters: { width: 102 },
  letter: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.radius.sm,
  },
  languages: { flex: 1 },
  row: {
    height: ROW - 4,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 12,
    borderRadius: theme.radius.sm,
  },
  names: { flex: 1 },
  faint: { opacity: 0.4 },
  focused: { opacity: 1, backgroundColor: theme.colors.focusRing },
  chosen: { color: theme.colors.accent },
  ink: { color: theme.colors.focusInk },
  actions: { width: 150, gap: 8 },
  count: { ...text.figures, color: theme.colors.accent, fontSize: 22 },
});

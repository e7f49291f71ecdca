/*
 * Lets the user pick subtitle languages, rank them and save them to the linked account. The page
 * first waits for the connection and its languages, then mounts the list, which starts from the
 * saved choice and keeps a draft until the button sends it. The filter narrows only what is drawn:
 * the draft, its count and what gets saved stay whole.
 */
import { memo, useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { MAX_OPEN_SUBTITLE_LANGUAGES } from '@/api/contracts/integrations';
import { useSteady } from '@/app/useSteady';
import { useOpenSubtitlesConnection } from '@/data/links/useOpenSubtitlesConnection';
import { fold } from '@/data/search/relevance';
import { useSubtitleLanguages } from '@/data/settings/subtitleLanguages';
import { ScrollList } from '@/native/list/ScrollList';
import { Button } from '@/phone/ui/Button';
import { Loading } from '@/phone/ui/CardStates';
import { ErrorText } from '@/phone/ui/ErrorText';
import { CheckIcon } from '@/phone/ui/icons';
import { Row } from '@/phone/ui/Row';
import { SearchField } from '@/phone/ui/SearchField';
import { Section } from '@/phone/ui/Section';
import { colors, space, text } from '@/phone/ui/theme';
import { ListFrame, SettingsFrame } from './SettingsFrame';

type Link = ReturnType<typeof useOpenSubtitlesConnection>;

/** Chooses languages in the order in which they are wanted. */
export function SubtitleLanguagesPage() {
  const { t } = useTranslation();
  const link = useOpenSubtitlesConnection();
  // Languages reads link.status without a check and hands the list to its hook at once, so it may
  // be mounted only when both conditions hold. While connected but still loading, the frame below
  // shows the loading sign instead of the request to connect.
  if (link.connected && !link.languagesLoading) return <Languages link={link} />;
  return (
    <SettingsFrame title={t('settings.openSubLanguages')}>
      <Section>
        {link.loading || link.connected ? <Loading /> : <Row title={t('settings.openSubConnectFirst')} />}
      </Section>
      <ErrorText messageKey={link.errorKey} />
    </SettingsFrame>
  );
}

function Languages({ link }: { link: Link }) {
  const { t } = useTranslation();
  const saved = link.status!.preferredLanguages;
  const { codes, rows, toggle } = useSubtitleLanguages(link.languages, saved);
  const [query, setQuery] = useState('');
  const [isSaved, setSaved] = useState(false);
  // A new choice takes back the "saved" text, which would otherwise stand beside a draft that
  // isn't saved. The function must keep its identity between renders: drawRow depends on it, and
  // the memoized rows are spared a redraw only while it stays the same.
  const choose = useSteady((row: LanguageRow) => {
    setSaved(false);
    toggle(row);
  });
  const drawRow = useCallback((row: LanguageRow) => <Language row={row} onChoose={choose} />, [choose]);
  // Query and name both go through fold before they are compared, while the id is matched as it
  // stands. A query of nothing but spaces is trimmed away and shows all rows.
  const wanted = fold(query.trim());
  const shown = wanted
    ? rows.filter(({ id, name }) => fold(name).includes(wanted) || id.includes(wanted))
    : rows;
  // Order counts as a change, because it is the priority: saved en,de against a draft of de,en
  // differs and enables the button, though the languages are the same.
  const isChanged = codes.join() !== saved.join();
  // An empty draft can't be saved, and its message goes before an error of the link. The text at
  // the left turns to "saved" only if saveLanguages resolves to true.
  const footer = (
    <View style={styles.footer}>
      <View style={styles.footTexts}>
        <Text role="status" style={text.strong}>
          {t(isSaved ? 'settings.saved' : 'settings.openSubSelectedCount', { count: codes.length })}
        </Text>
        <ErrorText messageKey={codes.length === 0 ? 'settings.openSubChooseLanguage' : link.errorKey} />
      </View>
      <Button
        busy={link.busy === 'preferences'}
        disabled={!isChanged || codes.length === 0}
        label={t('settings.save')}
        onPress={async () => setSaved(await link.saveLanguages(codes))}
      />
    </View>
  );
  // Keyed by the folded query, the list is mounted anew whenever the filter changes, so nothing it
  // held for the former rows carries over.
  return (
    <ListFrame title={t('settings.openSubLanguages')} footer={footer}>
      <Text style={styles.hint}>
        {t('settings.openSubLanguagePriorityHint', { max: MAX_OPEN_SUBTITLE_LANGUAGES })}
      </Text>
      <SearchField value={query} onChange={setQuery} placeholder={t('settings.openSubFilterLanguages')} />
      <ScrollList
        key={wanted}
        items={shown}
        sizeOf={rowHeight}
        drawItem={drawRow}
        label={t('settings.openSubLanguages')}
      />
    </ListFrame>
  );
}

type LanguageRow = ReturnType<typeof useSubtitleLanguages>['rows'][number];

/**
 * Given to the list as the height of each row, whatever the row holds. If Language is drawn taller
 * or lower, this number has to follow.
 */
const ROW = 62;
const rowHeight = () => ROW;

type LanguageProps = { row: LanguageRow; onChoose: (row: LanguageRow) => void };

const Language = memo(function Language({ row, onChoose }: LanguageProps) {
  const { name, hint, isChosen, isFree } = row;
  return (
    <Row
      role="checkbox"
      title={name}
      sub={hint}
      checked={isChosen}
      disabled={!isFree}
      right={isChosen && <CheckIcon size={20} color={colors.accent} />}
      onPress={() => onChoose(row)}
    />
  );
});

const styles = StyleSheet.create({
  hint: { ...text.small, marginBottom: space.md, marginHorizontal: space.md },
  footer: { flexDirection: 'row', alignItems: 'center', gap: space.md, paddingHorizontal: space.md },
  footTexts: { flex: 1, minWidth: 0 },
});

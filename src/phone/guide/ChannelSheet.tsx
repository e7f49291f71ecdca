/*
 * Offers the channels in a sheet with a search field above them. The text typed lives in
 * `ChannelSheet`, while `FoundChannels` filters and draws a step behind it, so that a long list
 * doesn't hold up the typing.
 */
import { useDeferredValue, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { BottomSheet } from '@/phone/ui/BottomSheet';
import { ChannelList } from '@/phone/ui/ChannelList';
import { SearchField } from '@/phone/ui/SearchField';
import { colors, space, text } from '@/phone/ui/theme';
import { findChannels } from './findChannels';

/**
 * The caller closes the sheet: `onChoose` only reports the channel, and `isOpen` has to change
 * from outside.
 */
type ChannelSheetProps = {
  isOpen: boolean;
  channels: readonly ChannelDto[];
  shownId: string;
  onChoose: (channel: ChannelDto) => void;
  onClose: () => void;
};

/** Another channel for the guide. What was searched for is still there when it opens again. */
export function ChannelSheet(props: ChannelSheetProps) {
  const { t } = useTranslation();
  // Kept outside the sheet's content, and so only for as long as this component stays mounted,
  // open or not.
  const [query, setQuery] = useState('');
  return (
    <BottomSheet isOpen={props.isOpen} onClose={props.onClose} title={t('m.player.channels')}>
      <SearchField value={query} onChange={setQuery} placeholder={t('m.live.search')} />
      <FoundChannels {...props} query={query} />
    </BottomSheet>
  );
}

function FoundChannels({ channels, shownId, onChoose, query }: ChannelSheetProps & { query: string }) {
  const { t } = useTranslation();
  // While a key is handled, this still has the old text, so the list below needn't change. The new
  // text follows in a draw that the next key may interrupt.
  const wanted = useDeferredValue(query); // no key waits for it
  // Runs again for a new `wanted` or another list, not at each key. The same `wanted` is the `key`
  // of the list, so each search begins a new one instead of staying scrolled within the last.
  const found = useMemo(() => findChannels(channels, wanted), [channels, wanted]);
  return (
    <View style={styles.list}>
      {found.length === 0 ? (
        <Text style={styles.empty}>{t('search.noResultsTitle')}</Text>
      ) : (
        <ChannelList
          key={wanted}
          channels={found}
          onChoose={onChoose}
          playingId={shownId}
          startId={shownId}
          place="panel"
          label={t('m.player.channels')}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  /** As high as the sheet may be, or a search would move the field. */
  list: { flexShrink: 1, height: 2000 },
  empty: { ...text.body, padding: space.xl, color: colors.textSecondary, textAlign: 'center' },
});

/*
 * Shows the Trakt watchlist, or why there is none to show yet. The cases are tried in order: not
 * connected, connected but without a snapshot, items, and last NoList, which covers loading,
 * errors and an empty list. The rows have no action, so each has a single place to focus, and OK
 * opens the item's card.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useAdultVisible } from '@/data/adult';
import { useLibrary } from '@/data/catalog/catalogStore';
import { traktLine, useTraktList } from '@/data/library/traktList';
import { TraktLogo } from '@/drawings/traktMarks';
import { openCard } from '@/tv/shell/openCard';
import { openPage } from '@/tv/shell/shell';
import { StateMessage } from '@/tv/ui/StateMessage';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { EntryList } from './EntryList';
import { ListPage, NoList } from './ListPage';

/** The user's watchlist at Trakt, as the service has copied it. */
export function TraktPage() {
  const { t } = useTranslation();
  // The count in the subtitle is the hook's own, while the presence of items decides whether there
  // is a subtitle at all. The picture's url is null for an item without a card, or whose card data
  // has no posterUrl.
  const { items, count, query } = useTraktList(useLibrary(), useAdultVisible());
  // Missing data alone doesn't mean that no account is linked. The hint to connect also needs the
  // query to be neither loading nor failed; otherwise it would flash up at each first load.
  const { data, isLoading, isError } = query;
  return (
    <ListPage
      title={t('watchlist.trakt')}
      subtitle={items.length > 0 ? t('watchlist.count', { count }) : undefined}
    >
      {!data?.connected && !isLoading && !isError ? (
        <View style={styles.notLinked}>
          <TraktLogo size={44} />
          <Text style={text.paragraph}>{t('watchlist.traktHint')}</Text>
          <View>
            <TvButton
              autoFocus
              label={t('watchlist.connectTrakt')}
              onSelect={() => openPage('settings', { section: 'trakt' })}
            />
          </View>
        </View>
      ) : data && !data.snapshotAt ? (
        <StateMessage loading message={t('watchlist.syncingTrakt')} />
      ) : items.length > 0 ? (
        <EntryList
          entries={items.map((item) => ({
            id: item.id,
            title: item.title,
            subtitle: traktLine(item, t),
            tag: { label: 'TRAKT', isGold: true },
            picture: {
              url: item.card && 'posterUrl' in item.card.data ? item.card.data.posterUrl : null,
              isLogo: false,
            },
          }))}
          onOpen={(id) => openCard(items.find((item) => item.id === id)!.card)}
          style={{ flex: 1 }}
          testID="trakt-watchlist"
        />
      ) : (
        <NoList of={query} empty={t('watchlist.emptyTrakt')} refreshKey="common.retry" />
      )}
    </ListPage>
  );
}

const styles = StyleSheet.create({
  notLinked: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: theme.spacing.md },
});

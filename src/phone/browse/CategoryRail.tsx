/*
 * Draws one rail of the browse page: a category's first titles, or a locked box in place of an
 * adult category. The page supplies the shared state through the Browsing context, and each
 * CategoryRail compares its own index with the reach there to decide whether to ask for titles.
 * The answer is filtered for adult titles, turned into cards and shown; until then a skeleton
 * stands in, and a failure or an empty result becomes a short notice. Opening a card and seeing
 * the whole category both lead to other pages.
 */
import { createContext, memo, use, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { TitleKind } from '@/api/contracts/titles';
import { messageKeyOf } from '@/app/messageKeyOf';
import { pastTheLock } from '@/data/adultLock';
import { unlockedTitles } from '@/data/browse/titleLists';
import { renewTitleRails, useTitleRail } from '@/data/browse/titlePages';
import { listedCard } from '@/data/cards';
import type { Library } from '@/data/catalog/catalogIndexes';
import { titleItem } from '@/data/itemPage';
import { Touchable } from '@/native/touch/Touchable';
import { openCard } from '@/phone/shell/openCard';
import { useRootNav } from '@/phone/shell/routes';
import { LockIcon } from '@/phone/ui/icons';
import { MediaRail } from '@/phone/ui/MediaRail';
import { RailSkeleton } from '@/phone/ui/RailSkeleton';
import { SectionHeader, type SectionHeaderProps } from '@/phone/ui/SectionHeader';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';

/** What all rails of the page look at. */
export const Browsing = createContext<{
  /**
   * The context starts as null, and its readers assert that it isn't. A rail drawn outside the
   * provider would throw.
   */
  kind: TitleKind;
  library: Library;
  showsAdult: boolean;
  /** The rails from one index to another ask for their titles, the last one not included. */
  reach: { from: number; to: number };
} | null>(null);

type CategoryRailProps = {
  /** Null for all titles of the playlist. */
  category: { id: string; name: string } | null;
  /**
   * The position among all rows of the page, own rails included, because the reach counts in the
   * same way.
   */
  index: number;
};

/** The first titles of a category. */
export const CategoryRail = memo(function CategoryRail({ category, index }: CategoryRailProps) {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const { kind, library, showsAdult, reach } = use(Browsing)!;
  const playlistId = library.playlistId!;
  // The second argument is true only within the reach: with 3 to 8, the rails 3 to 7 ask and rail
  // 8 doesn't. A list flung past many rails thus doesn't ask for each of them.
  const { data, error, isFetching } = useTitleRail(
    { playlistId, kind, categoryId: category?.id ?? null },
    index >= reach.from && index < reach.to,
  );
  // Library and showsAdult are dependencies because the same data can give other titles once the
  // adult lock opens or closes.
  const titles = useMemo(
    () => unlockedTitles(data?.items ?? [], library, showsAdult),
    [data, library, showsAdult],
  );
  // One card for each title in the same order; onOpen relies on that to find the title by the
  // card's index.
  const cards = useMemo(() => titles.map(listedCard), [titles]);
  const title = category?.name ?? t(kind === 'movie' ? 'movies.title' : 'series.title');
  // Old data wins over a new error, so a failed renewal leaves the titles standing. During a retry
  // isFetching hides the notice, and the skeleton shows instead.
  if (!data && error && !isFetching) {
    return (
      <Notice title={title} action={{ label: t('common.retry'), onPress: renewTitleRails }}>
        {t(messageKeyOf(error))}
      </Notice>
    );
  }
  // Covers rails that haven't asked yet as well as those waiting for an answer.
  if (!data) return <RailSkeleton title={title} of="titles" />;
  // Also reached if there were titles but the adult filter took them all.
  if (cards.length === 0) {
    // All titles are called like the page, whose name stands right above.
    return <Notice title={category && title}>{t('m.category.empty')}</Notice>;
  }
  // The page of a category needs an id, so the rail of all titles has no way to see more.
  const openAll = category
    ? () => navigate('Category', { playlistId, kind, categoryId: category.id, categoryName: category.name })
    : undefined;
  return (
    <MediaRail
      title={title}
      cards={cards}
      onOpen={(i) => openCard(titleItem(kind, titles[i]!))}
      onSeeAll={openAll}
    />
  );
});

/** In place of the titles of an adult category, until the PIN has been given. */
export const LockedRail = memo(function LockedRail({ name }: { name: string }) {
  // The press passes an empty callback, as there is nothing to open afterwards. The page draws
  // this rail only while the row is locked, and a CategoryRail takes its place when it no longer
  // is.
  const { t } = useTranslation();
  return (
    <View>
      <SectionHeader title={name} />
      <Touchable
        label={`${name} — ${t('adult.lockedTitle')}`}
        onPress={() => pastTheLock(true, () => {})}
        style={styles.box}
      >
        <LockIcon size={18} color={colors.accent} />
        <Text style={text.strong}>{t('adult.lockedTitle')}</Text>
        <Text numberOfLines={1} style={styles.hint}>
          {t('adult.lockedHint')}
        </Text>
      </Touchable>
    </View>
  );
});

/**
 * A null title leaves out the header and any action with it. Failures therefore always pass a
 * title, or their retry would be lost.
 */
type NoticeProps = Pick<SectionHeaderProps, 'action'> & { title: string | null; children: string };

/** In place of titles that couldn't be had, or that there are none of. */
const Notice = ({ title, action, children }: NoticeProps) => (
  <View>
    {title !== null && <SectionHeader title={title} action={action} />}
    <Text style={styles.notice}>{children}</Text>
  </View>
);

/**
 * The height of the box has to stay in step with LOCKED_HEIGHT on the browse page, which reserves
 * the room for it.
 */
const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minHeight: TOUCH + 8,
    marginHorizontal: space.md,
    paddingHorizontal: space.md,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.surface,
  },
  hint: { ...text.small, flex: 1, textAlign: 'right' },
  notice: { ...text.small, marginHorizontal: space.md },
});

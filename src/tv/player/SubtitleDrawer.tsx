/*
 * Draws the subtitle menu as a drawer with two pages, the stream's own subtitles and the online
 * results, below a shared row for the timing offset. `menuRows` supplies the rows for the page
 * that `menu.isOnline` names; the choices go through a scrolling list, while the timing, back,
 * online and retry rows have fixed places around it. The selected id comes from the OSD store, and
 * clicks go back through `clickMenuRow`, so that pointer and remote take the same path. The drawer
 * keeps no state of its own.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { transition } from '@/native/motion';
import { ignoresClicks, onClick } from '@/native/onClick';
import type { ChoiceRow } from '@/playback/choiceRows';
import { offsetText } from '@/playback/subtitleOffset';
import { useOnlineSubtitles, usePlaying } from '@/playback/usePlaying';
import { CheckIcon, ChevronRight } from '@/tv/ui/icons';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { clickMenuRow } from './clicks';
import { BACK, hasTiming, menuRows, ONLINE, RETRY, TIMING } from './menuRows';
import type { OpenMenu } from './osdStore';

/**
 * The player also uses this width, plus the right-hand overscan, to tell the captions how much of
 * the picture is covered. A change here therefore moves the captions too.
 */
export const SUBTITLE_DRAWER_WIDTH = 452;
/**
 * 486 at most, and less where the screen without its upper and lower overscan is smaller: if 460
 * remained, the drawer would be 460 high.
 */
const HEIGHT = Math.min(486, tvMetrics.screen.height - 2 * tvMetrics.overscanY);
const ROW = 44;
/** With what is known of a file under its language. */
const TALL_ROW = 60;
/** So far from the list's top the selected row stands. */
const SELECTED_AT = 118;

/** The stream's own subtitles and, on a page beside them, those that others have written. */
export function SubtitleDrawer({ menu }: { menu: OpenMenu }) {
  const { t } = useTranslation();
  const state = usePlaying((whole) => whole);
  const online = useOnlineSubtitles((whole) => whole);
  const rows = menuRows(menu, state, online, t);
  // These four ids are drawn outside the list, so they must not appear in it a second time. They
  // can still be the selected row, in which case the list holds no selected row at all.
  const listed = rows.filter(({ id }) => ![TIMING, BACK, ONLINE, RETRY].includes(id));
  const { isOnline, row: selectedId } = menu;
  // Stays null when there is no error, so that the `??` below can fall back to the number of
  // results or to the text for none.
  const error = online.errorKey && t(online.errorKey);
  return (
    <View style={styles.layer} testID="player-menu">
      <View style={[styles.drawer, online.isOffered && styles.tall]} {...ignoresClicks}>
        <Text style={styles.title}>{t('player.subtitleMenu')}</Text>
        <Timing
          isSelected={selectedId === TIMING}
          isOn={hasTiming(state, online)}
          offsetMs={state.textOffsetMs}
        />
        {isOnline && (
          <Row id={BACK} isSelected={selectedId === BACK}>
            {(ink) => (
              <>
                <View style={[styles.mark, styles.backwards]}>
                  <ChevronRight size={16} color={ink} />
                </View>
                <Text style={[styles.label, { color: ink }]}>{t('m.player.subsEmbedded')}</Text>
                <Text
                  numberOfLines={2}
                  style={[styles.summary, error ? styles.error : { color: ink }]}
                  testID="subtitle-summary"
                >
                  {error ?? t('player.subtitleResults', { count: online.results.length })}
                </Text>
              </>
            )}
          </Row>
        )}
        {isOnline && listed.length === 0 ? (
          <NoResults isBusy={online.isSearching} error={error} isSelected={selectedId === RETRY} />
        ) : (
          <List rows={listed} rowSize={isOnline ? TALL_ROW : ROW} selectedId={selectedId} />
        )}
        {!isOnline && online.isOffered && (
          <Row id={ONLINE} isSelected={selectedId === ONLINE}>
            {(ink) => (
              <>
                <View style={styles.mark} />
                <Text style={[styles.label, { color: online.chosen ? lit(ink) : ink }]}>
                  {t('settings.onlineSubtitles')}
                </Text>
                {online.chosen ? (
                  <CheckIcon size={18} color={lit(ink)} />
                ) : (
                  <ChevronRight size={18} color={ink} />
                )}
              </>
            )}
          </Row>
        )}
      </View>
    </View>
  );
}

/**
 * `children` is a function because the text and icon colours depend on the selection, which the
 * row itself turns into an ink.
 */
type RowProps = { id: string; isSelected: boolean; size?: number; children: (ink: string) => ReactNode };

/**
 * Gives fixed rows and list rows the same selection look and click. `size` must be the row height
 * that the list reckons with, or its scroll shift would no longer match what is drawn.
 */
const Row = ({ id, isSelected, size = ROW, children }: RowProps) => (
  <View
    aria-selected={isSelected}
    style={[styles.row, { height: size }, isSelected && styles.selected]}
    {...onClick(() => clickMenuRow(id))}
  >
    {children(isSelected ? colors.focusInk : colors.textSecondary)}
  </View>
);

/** Gold marks what is in force, except on the white of the selection. */
const lit = (ink: string) => (ink === colors.focusInk ? ink : colors.accent);

/**
 * Minus and plus stand for the left and right keys on this row, so a press on them takes the same
 * way as the remote. When timing does not apply, the row is dimmed and takes no pointer input but
 * keeps its place, so the rows below do not jump.
 */
function Timing({ isSelected, isOn, offsetMs }: { isSelected: boolean; isOn: boolean; offsetMs: number }) {
  const { t } = useTranslation();
  return (
    <View style={!isOn && styles.off}>
      <Row id={TIMING} isSelected={isSelected}>
        {(ink) => (
          <View style={styles.timing}>
            <Text style={[styles.step, { color: ink }]} onPress={() => clickMenuRow(TIMING, 'left')}>
              −
            </Text>
            <Text style={[styles.offset, { color: ink }]}>{offsetText(offsetMs, t)}</Text>
            <Text style={[styles.step, { color: ink }]} onPress={() => clickMenuRow(TIMING, 'right')}>
              +
            </Text>
          </View>
        )}
      </Row>
    </View>
  );
}

/**
 * `rowSize` is one number for the whole list, since the scroll position is worked out by
 * multiplication and not by measuring. Online rows are taller to make room for `detail`.
 */
type ListProps = { rows: readonly ChoiceRow[]; rowSize: number; selectedId: string };

/**
 * The list asks for the height of all its rows and shrinks when the drawer has less to give; what
 * does not fit is clipped. Three rows of 44 ask for 132. A pending row shows a spinner in place of
 * its check mark.
 */
function List({ rows, rowSize, selectedId }: ListProps) {
  const at = rows.findIndex(({ id }) => id === selectedId);
  // The list stands still until the selected row would pass 118 from its top, and from then on the
  // strip moves instead. With rows of 60, row 1 gives 60 - 118 and so 0, while row 5 gives 300 -
  // 118 = 182. When the selection is on a row outside the list, `at` is -1 and the result is 0 as
  // well.
  const scrolled = Math.max(0, at * rowSize - SELECTED_AT);
  return (
    <View style={[styles.list, { flexBasis: rows.length * rowSize }]}>
      <View style={[styles.strip, { transform: [{ translateY: -scrolled }] }]}>
        {rows.map(({ id, label, detail, isActive, isPending }) => (
          <Row key={id} id={id} size={rowSize} isSelected={id === selectedId}>
            {(ink) => (
              <>
                <View style={styles.mark}>
                  {isPending ? (
                    <ActivityIndicator size="small" color={lit(ink)} />
                  ) : (
                    isActive && <CheckIcon size={16} color={lit(ink)} />
                  )}
                </View>
                <View style={styles.texts}>
                  <Text numberOfLines={1} style={[text.body, { color: isActive ? lit(ink) : ink }]}>
                    {label}
                  </Text>
                  {detail && (
                    <Text numberOfLines={1} style={[text.caption, { color: ink }]}>
                      {detail}
                    </Text>
                  )}
                </View>
              </>
            )}
          </Row>
        ))}
      </View>
    </View>
  );
}

/**
 * `error` is text that is already translated, or null when the search ended without one.
 */
type NoResultsProps = { isBusy: boolean; error: string | null; isSelected: boolean };

/**
 * Takes the list's place on an online page without results. A running search comes first: it shows
 * the loading text and leaves out the retry row. After that an error is preferred to the plain
 * message that nothing was found.
 */
function NoResults({ isBusy, error, isSelected }: NoResultsProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.instead}>
      {isBusy && <ActivityIndicator color={colors.accent} />}
      <Text numberOfLines={3} style={[styles.message, !!error && styles.error]}>
        {isBusy ? t('common.loading') : (error ?? t('player.subtitleNoResults'))}
      </Text>
      {!isBusy && (
        <Row id={RETRY} isSelected={isSelected}>
          {(ink) => <Text style={[styles.retry, { color: ink }]}>{t('common.retry')}</Text>}
        </Row>
      )}
    </View>
  );
}

/**
 * Declared below the components that read it, which works because they read it while rendering,
 * after the module has run. Code that runs while the module loads could not use it further up.
 */
const { colors, fonts, radius } = theme;

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'flex-end',
    justifyContent: 'center',
    paddingRight: tvMetrics.overscanX,
  },
  drawer: {
    width: SUBTITLE_DRAWER_WIDTH,
    maxHeight: HEIGHT,
    padding: 12,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    backgroundColor: 'rgba(19,19,22,0.94)',
  },
  /** Both pages are as high. */
  tall: { height: HEIGHT },
  title: { ...text.kicker, margin: 8, letterSpacing: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 14,
    borderRadius: radius.sm,
  },
  selected: { backgroundColor: colors.focusRing },
  off: { opacity: 0.38, pointerEvents: 'none' },
  timing: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', paddingLeft: 14 },
  step: { width: 36, fontSize: 20, fontWeight: '700', textAlign: 'center' },
  offset: { width: 96, fontFamily: fonts.mono, fontSize: 16, fontWeight: '700', textAlign: 'center' },
  mark: { width: 36, alignItems: 'center' },
  backwards: { transform: [{ scaleX: -1 }] },
  label: { ...text.body, flexGrow: 1 },
  summary: { ...text.small, flexShrink: 1, textAlign: 'right' },
  error: { color: colors.danger },
  list: { flexGrow: 1, flexShrink: 1, overflow: 'hidden' },
  strip: transition('transform', 120),
  texts: { flex: 1, gap: 2 },
  instead: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 14 },
  message: { ...text.body, maxWidth: 340, textAlign: 'center' },
  retry: { ...text.strong, paddingLeft: 14 },
});

/*
 * Draws the menu at the left edge, narrow with icons or wide with labels over a dimmed page.
 * Whether it is open lives in useRailStore: an item that gains the focus sets it, one that loses
 * it clears it, and the rail and its items read it for their look. The current route comes from
 * the shell store and decides which item can be entered from the page. The items passed in
 * navigate to their route, while search and settings close the rail and then open a page.
 */
import { type ReactNode, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { brandInfo } from '@/brand';
import { BrandMark } from '@/drawings/BrandMark';
import type { IconProps } from '@/drawings/LineIcon';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { transition, wholeLetters } from '@/native/motion';
import { onClick } from '@/native/onClick';
import { FocusFill } from '@/tv/ui/FocusFill';
import { SearchIcon, SettingsIcon } from '@/tv/ui/icons';
import { text, theme, tvMetrics, tvType } from '@/tv/ui/theme';
import { holdRail, useRailStore } from './rail';
import { navigate, openPage, type TvRoute, useCanvasActive, useTvShell } from './shell';

export type MenuItem = { route: TvRoute; label: string; Icon: (props: IconProps) => ReactNode };

/**
 * The main menu. While it is closed only the item of the current page can take the focus, so that it
 * always opens there.
 */
export function NavRail({ items }: { items: readonly MenuItem[] }) {
  const current = useTvShell(({ route }) => route);
  const expanded = useRailStore((state) => state.expanded);
  const isCovered = useTvShell(({ overlays }) => overlays.length > 0);
  // The store outlives this component, so the state has to be reset on unmount, or the next rail
  // would start open.
  useEffect(() => () => setExpanded(false), []);
  // Stands after the hooks, which have to run on every render. Returning null removes the items
  // but doesn't unmount NavRail, so the cleanup above doesn't run at this point.
  if (isCovered) return null;
  return (
    <>
      <View style={[styles.shade, !expanded && styles.hidden]} />
      <View style={[styles.rail, expanded && styles.wideRail]}>
        <View style={styles.brand}>
          <View style={styles.icon}>
            <BrandMark size={26} />
          </View>
          <Text style={[styles.name, !expanded && styles.hidden]}>{brandInfo.shortName}</Text>
        </View>
        <TVFocusGuideView ref={holdRail} trapFocusUp trapFocusDown trapFocusLeft style={styles.items}>
          <RailItem label="nav.search" Icon={SearchIcon} onPress={() => openOver('search')} />
          {items.map(({ route, label, Icon }) => (
            <RailItem
              key={route}
              label={label}
              Icon={Icon}
              isCurrent={route === current}
              onPress={() => navigate(route)}
            />
          ))}
          <RailItem label="nav.settings" Icon={SettingsIcon} onPress={() => openOver('settings')} />
        </TVFocusGuideView>
      </View>
    </>
  );
}

/** The rail goes while its item has the focus, and would still be open when it comes back. */
function openOver(page: 'search' | 'settings') {
  // Done by hand and before the page opens, as the reset in NavRail runs only when the whole menu
  // unmounts.
  setExpanded(false);
  openPage(page, {});
}

/**
 * Search and settings leave isCurrent out, so they can take the focus only while the rail is open.
 */
type RailItemProps = Omit<MenuItem, 'route'> & { isCurrent?: boolean; onPress: () => void };

function RailItem({ label, Icon, isCurrent = false, onPress }: RailItemProps) {
  const { t } = useTranslation();
  const expanded = useRailStore((state) => state.expanded);
  // Comes from useCanvasActive and not from the overlays that NavRail counts. While it is true the
  // item takes neither the focus nor a click.
  const isCovered = !useCanvasActive();
  // With the rail closed the current item is the one target. Its focus sets expanded, which makes
  // targets of the others too, so the arrows can move on from there.
  const isTarget = expanded || isCurrent;
  return (
    // A pointer reaches what the arrows pass by.
    <View {...(!isCovered && !isTarget && onClick(onPress))}>
      <FocusFill
        disabled={isCovered || !isTarget}
        accessibilityLabel={t(label)}
        onFocus={() => setExpanded(true)}
        onBlur={() => setExpanded(false)}
        onPress={onPress}
        style={styles.item}
      >
        {({ ink }) => (
          <>
            <View style={styles.icon}>
              <Icon size={22} color={ink?.color ?? (isCurrent ? colors.accent : colors.textSecondary)} />
            </View>
            <Text numberOfLines={1} style={[styles.label, ink, !expanded && styles.hidden]}>
              {t(label)}
            </Text>
          </>
        )}
      </FocusFill>
    </View>
  );
}

/**
 * A function of the module, so that handlers and the cleanup can write to the store without a
 * hook. It stands below its users, which works because they call it only after the module has
 * loaded.
 */
const setExpanded = (expanded: boolean) => useRailStore.setState({ expanded });

const { colors } = theme;
const PADDING = 8;
/**
 * What the closed rail leaves between its paddings: a closed width of 64 would give 64 - 2 × 8 =
 * 48. The open rail uses the same width, so the icons stay where they are when it widens.
 */
const ICON_WIDTH = tvMetrics.navCollapsedWidth - 2 * PADDING;

/**
 * The rail pads its sides by PADDING less the width of the focus ring, and the brand adds that
 * width back as a margin, so its mark starts PADDING from the edge. What is hidden only loses its
 * opacity and keeps its room, so nothing shifts when the rail opens.
 */
const styles = StyleSheet.create({
  rail: {
    position: 'absolute',
    zIndex: 20,
    top: 0,
    bottom: 0,
    left: 0,
    width: tvMetrics.navCollapsedWidth,
    paddingVertical: tvMetrics.overscanY,
    paddingHorizontal: PADDING - theme.focus.ringWidth,
    overflow: 'hidden',
    // Cards that have been scrolled past end softly beside it.
    backgroundColor: colors.bg,
    boxShadow: `0 0 8px 4px ${colors.bg}`,
    ...transition('width, box-shadow', 160),
  },
  wideRail: { width: tvMetrics.navExpandedWidth, boxShadow: `0 0 40px 20px ${colors.bg}` },
  /** Dims the page beside the open rail. */
  shade: {
    ...StyleSheet.absoluteFill,
    zIndex: 19,
    backgroundColor: 'rgba(0,0,0,0.5)',
    ...transition('opacity', 160),
    pointerEvents: 'none',
  },
  brand: { flexDirection: 'row', alignItems: 'center', height: 40, marginLeft: theme.focus.ringWidth },
  name: text.section,
  items: { flex: 1, justifyContent: 'center', gap: 2 },
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    height: 42,
    overflow: 'hidden',
  },
  icon: { width: ICON_WIDTH, alignItems: 'center' },
  label: {
    ...text.strong,
    ...wholeLetters(tvType.body),
    // The full width from the start: the opening rail uncovers it.
    width: tvMetrics.navExpandedWidth - 3 * PADDING - ICON_WIDTH,
  },
  hidden: { opacity: 0 },
});

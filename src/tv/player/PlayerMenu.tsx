/*
 * Draws the player's open menu as a card at the right edge, scrolled so that the selected row
 * stays in view. The OSD store says which menu is open and which row is selected, and `menuRows`
 * builds the rows from that, the playback state and the online subtitles. A subtitle menu is drawn
 * by `SubtitleDrawer` instead. Nothing is chosen here: a click passes the row's id to
 * `clickMenuRow`, and the change in the store brings the next drawing.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { transition } from '@/native/motion';
import { ignoresClicks, onClick } from '@/native/onClick';
import { useOnlineSubtitles, usePlaying } from '@/playback/usePlaying';
import { CheckIcon } from '@/tv/ui/icons';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { clickMenuRow } from './clicks';
import { menuRows } from './menuRows';
import { type OpenMenu, useOsd } from './osdStore';
import { ACTION_LABELS } from './playerIcons';
import { SubtitleDrawer } from './SubtitleDrawer';

/**
 * The row style, the height of the window and the scroll shift share this number; a row of another
 * height would put the shift out of step.
 */
const ROW_HEIGHT = 44;
const MAX_ROWS = 8;

/** The open menu, at the right edge. */
export function PlayerMenu() {
  const menu = useOsd((state) => state.menu);
  if (!menu) return null;
  return menu.kind === 'subtitle' ? <SubtitleDrawer menu={menu} /> : <Menu menu={menu} />;
}

function Menu({ menu }: { menu: OpenMenu }) {
  const { t } = useTranslation();
  const state = usePlaying((whole) => whole);
  const online = useOnlineSubtitles((whole) => whole);
  const rows = menuRows(menu, state, online, t);
  const at = rows.findIndex(({ id }) => id === menu.row);
  // The selected row has four rows above it where the list allows. With 20 rows and row 10
  // selected, `top` is min(6, 12) = 6, a shift of 264; row 19 gives 12, so the last page is full.
  // A list shorter than the window, or a selected id that is not found (-1), ends at 0.
  const top = Math.max(0, Math.min(at - MAX_ROWS / 2, rows.length - MAX_ROWS));
  return (
    <View style={styles.layer} testID="player-menu">
      <View style={styles.card} {...ignoresClicks}>
        <Text style={styles.title}>{t(ACTION_LABELS[menu.kind])}</Text>
        <View style={{ height: ROW_HEIGHT * Math.min(rows.length, MAX_ROWS), overflow: 'hidden' }}>
          <View style={[styles.rows, { transform: [{ translateY: -top * ROW_HEIGHT }] }]}>
            {rows.map(({ id, label, isActive }) => {
              const isSelected = id === menu.row;
              // Selection is tested before activity, since the accent colour is not meant for the
              // filled background of a selected row.
              const ink = isSelected ? colors.focusInk : isActive ? colors.accent : colors.textSecondary;
              return (
                <View
                  key={id}
                  aria-selected={isSelected}
                  style={[styles.row, isSelected && styles.selected]}
                  {...onClick(() => clickMenuRow(id))}
                >
                  <View style={styles.check}>{isActive && <CheckIcon size={16} color={ink} />}</View>
                  <Text numberOfLines={1} style={[styles.label, { color: ink }, isActive && styles.active]}>
                    {label}
                  </Text>
                </View>
              );
            })}
          </View>
        </View>
      </View>
    </View>
  );
}

const { colors, radius } = theme;

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'flex-end',
    justifyContent: 'center',
    paddingRight: tvMetrics.overscanX,
  },
  card: {
    width: 340,
    padding: 12,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    backgroundColor: 'rgba(19,19,22,0.94)',
  },
  title: { ...text.kicker, margin: 8, letterSpacing: 1 },
  rows: transition('transform', 120),
  row: { height: ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', borderRadius: radius.sm },
  selected: { backgroundColor: colors.focusRing },
  check: { width: 36, alignItems: 'center' },
  label: { ...text.body, flex: 1, paddingRight: 12 },
  active: { fontWeight: '700' },
});

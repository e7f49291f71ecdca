/*
 * Draws a row of icon buttons for one channel, taking icons, colours and labels from shared tables
 * keyed by action. The favorite button toggles the given channel directly, while the others go
 * through runAction, which gets the action alone and no channel.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useIsFollowed } from '@/data/follows';
import { channelSavedAs } from '@/data/savedAs';
import { toggleFavorite } from '@/tv/player/favorite';
import { runAction } from '@/tv/player/keys';
import type { PlayerAction } from '@/tv/player/osdStore';
import { ACTION_COLOURS, ACTION_ICONS, ACTION_LABELS } from '@/tv/player/playerIcons';
import { FocusFill } from '@/tv/ui/FocusFill';
import { theme } from '@/tv/ui/theme';

/**
 * Drawn from left to right in this order. PlayerAction also allows 'speed', which has no button
 * here.
 */
const ACTIONS: readonly PlayerAction[] = ['favorite', 'audio', 'subtitle', 'quality', 'zoom'];

/** The star is for the channel in focus, all else for the one that plays. */
export function ActionRow({ channel, covered }: { channel: ChannelDto; covered: boolean }) {
  const { t } = useTranslation();
  // Asked with the same saved form that a press hands to toggleFavorite, so the star and the
  // toggle are about the same entry.
  const isFavorite = useIsFollowed(channelSavedAs(channel));
  return (
    <View style={styles.row} testID="panel-actions">
      {ACTIONS.map((action) => {
        const Icon = ACTION_ICONS[action];
        // Colours the icon only while the cell passes no ink: an ink colour comes first, then
        // accent or the plain text colour.
        const isLit = action === 'favorite' && isFavorite;
        return (
          <FocusFill
            key={action}
            disabled={covered}
            accessibilityLabel={t(ACTION_LABELS[action])}
            onPress={() =>
              action === 'favorite' ? void toggleFavorite(channelSavedAs(channel)) : runAction(action)
            }
            place={styles.place}
            style={styles.cell}
          >
            {({ ink }) => (
              <>
                <View style={[styles.dot, { backgroundColor: ACTION_COLOURS[action] }]} />
                <Icon size={20} color={ink?.color ?? (isLit ? colors.accent : colors.textPrimary)} />
              </>
            )}
          </FocusFill>
        );
      })}
    </View>
  );
}

/**
 * Has to stand above the styles, which read it while the module loads; the component reads it only
 * when it draws.
 */
const { colors } = theme;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 3 },
  place: { flex: 1 },
  cell: {
    height: 38,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    backgroundColor: colors.control,
  },
  dot: { width: 5, height: 5, borderRadius: 3 },
});

/*
 * Draws a channel as a tile: its logo in a frame, its name and, if `channel` is given, the title
 * of what is on. Logo and name come from the props alone; the programme is looked up by `channel`.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelName } from '@/data/channels';
import { useNowNext } from '@/data/guide/epgNow';
import { Touchable } from '@/native/touch/Touchable';
import { Poster } from './Poster';
import { colors, mradius, text } from './theme';

/**
 * The space a rail keeps for a tile, of which the style sets just the width. The parts add up to
 * 76 + 6 + 18 + 1 + 15 = 116, so taller lines need a greater height here.
 */
export const CHANNEL_TILE = { width: 132, height: 118 };

type ChannelTileProps = {
  name: string;
  logoUrl: string | null | undefined;
  /** To tell what is on, if that is known. */
  channel: ChannelName | null | undefined;
  onPress: () => void;
};

/** A channel in a rail. */
export const ChannelTile = ({ name, logoUrl, channel, onPress }: ChannelTileProps) => (
  <Touchable label={name} pressedOpacity={0.72} onPress={onPress} style={styles.tile}>
    <View style={styles.frame}>
      <View style={styles.logo}>
        <Poster url={logoUrl} label={name} artWidth={2 * LOGO.width} fit="contain" />
      </View>
    </View>
    <Text numberOfLines={1} style={styles.name}>
      {name}
    </Text>
    {channel && <Programme channel={channel} />}
  </Touchable>
);

/**
 * A component of its own because a hook can't be called on a condition: without a channel this
 * isn't drawn, and `useNowNext` isn't called.
 */
const Programme = ({ channel }: { channel: ChannelName }) => (
  <Text numberOfLines={1} style={styles.programme}>
    {useNowNext(channel)?.now?.title}
  </Text>
);

/**
 * Has to stand above `styles`, which reads it as the module loads.
 */
const LOGO = { width: 100, height: 56 };

const styles = StyleSheet.create({
  tile: { width: CHANNEL_TILE.width },
  frame: {
    height: 76,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.surface,
  },
  logo: LOGO,
  name: { ...text.label, marginTop: 6, lineHeight: 18 },
  programme: { ...text.caption, marginTop: 1, lineHeight: 15 },
});

/*
 * Draws one long list, chosen by "scene" in the address: 50,000 channels in ScrollList or in
 * FlatList, or 100,000 posters in PosterGrid. Both lists of channels share their items, their row
 * and its height, so that a difference between them comes from the list and not from what it
 * draws.
 */
import { memo } from 'react';
import { createRoot } from 'react-dom/client';
import { FlatList, Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import type { ChannelDto } from '@/api/contracts/catalog';
import { ScrollList } from '@/native/list/ScrollList';
import { CHANNEL_ROW_HEIGHT, ChannelRow } from '@/phone/ui/ChannelRow';
import { PosterCard } from '@/phone/ui/PosterCard';
import { PosterGrid } from '@/phone/ui/PosterGrid';
import { text } from '@/phone/ui/theme';
import '@/i18n/i18n';

/** Long lists for a finger, with the same rows in ours and in React Native's own. */
const scene = new URLSearchParams(location.search).get('scene');

const art = (kind: string, id: string) => `/provider/art/${kind}/${id}.svg`;
const channels = Array.from({ length: 50_000 }, (_, i) => ({
  id: `${i}`,
  playlistId: 'p',
  extId: `${i}`,
  name: `Channel ${i}`,
  number: i,
  logoUrl: art('logo', `${i}`),
})) as ChannelDto[];
const films = Array.from({ length: 100_000 }, (_, i) => ({ id: `${i}` }));

/**
 * Made once, as is the star, so that a row gets the same function and element at every drawing.
 */
const nothing = () => {};
const STAR = <Text style={text.small}>☆</Text>;
const drawChannel = (channel: ChannelDto) => (
  <ChannelRow channel={channel} onPress={nothing} hasNumber end={STAR} />
);
const channelHeight = () => CHANNEL_ROW_HEIGHT;

/**
 * It takes just an id and a width, plain values that memo can compare. Given the whole item or a
 * new function each time, a card could be drawn again though nothing in it had changed.
 */
const FilmCard = memo(function FilmCard({ id, width }: { id: string; width: number }) {
  return (
    <PosterCard
      width={width}
      title={`Film ${id}`}
      subtitle="2024"
      posterUrl={art('movie', id)}
      rating={7.1}
      onPress={nothing}
    />
  );
});
const drawFilm = ({ id }: { id: string }, width: number) => <FilmCard id={id} width={width} />;

const SCENES: Record<string, () => React.ReactNode> = {
  channels: () => <ScrollList items={channels} sizeOf={channelHeight} drawItem={drawChannel} />,
  posters: () => (
    <SafeAreaProvider>
      <PosterGrid items={films} drawCard={drawFilm} label="Films" />
    </SafeAreaProvider>
  ),
  // The layout is worked out from the fixed height, which spares FlatList the measuring: row 100
  // begins at 100 times the height.
  flatList: () => (
    <FlatList
      data={channels}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => drawChannel(item)}
      getItemLayout={(_, index) => ({
        length: CHANNEL_ROW_HEIGHT,
        offset: CHANNEL_ROW_HEIGHT * index,
        index,
      })}
      style={{ flex: 1 }}
    />
  ),
};

// Without a scene the channels are drawn; an unknown name finds no function, and the call throws.
createRoot(document.querySelector('#root')!).render(SCENES[scene ?? 'channels']!());

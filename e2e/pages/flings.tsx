import { memo } from 'react';
import { createRoot } from 'react-dom/client';
import { FlatList, Text, View } from 'react-native';
import { ScrollList } from '@/native/list/ScrollList';
import { Touchable } from '@/native/touch/Touchable';
import { Poster } from '@/phone/ui/Poster';
import { cardHeight, PosterCard } from '@/phone/ui/PosterCard';
import { text } from '@/phone/ui/theme';
import '@/i18n/i18n';

/** Long lists for a finger, with the same rows in ours and in React Native's own. */
const scene = new URLSearchParams(location.search).get('scene');

const ROW_HEIGHT = 62;
const CARD_WIDTH = 118;
const CARD_HEIGHT = cardHeight(CARD_WIDTH) + 12;

const art = (kind: string, id: number) => `/provider/art/${kind}/${id}.svg`;
const items = Array.from({ length: scene === 'posters' ? 100_000 : 50_000 }, (_, i) => ({
  id: String(i),
  number: i,
}));
type Item = (typeof items)[number];

const Channel = memo(({ number }: { number: number }) => (
  <View
    testID="row"
    style={{ flexDirection: 'row', alignItems: 'center', height: ROW_HEIGHT, paddingLeft: 16 }}
  >
    <Touchable onPress={() => {}} style={{ flex: 1, flexDirection: 'row', alignItems: 'center' }}>
      <View style={{ width: 42, height: 42, marginRight: 12 }}>
        <Poster url={art('logo', number)} label={String(number)} artWidth={92} fit="contain" />
      </View>
      <View style={{ flex: 1 }}>
        <Text numberOfLines={1} style={text.strong}>{`Channel ${number}`}</Text>
        <Text numberOfLines={1} style={text.small}>{`What is on now, ${number % 60} minutes`}</Text>
      </View>
    </Touchable>
    <Touchable onPress={() => {}} style={{ width: 40, height: ROW_HEIGHT, justifyContent: 'center' }}>
      <Text style={text.small}>☆</Text>
    </Touchable>
  </View>
));

const Film = memo(({ number }: { number: number }) => (
  <View testID="row" style={{ alignItems: 'center' }}>
    <PosterCard
      width={CARD_WIDTH}
      title={`Film ${number}`}
      subtitle="2024"
      posterUrl={art('movie', number)}
      rating={7.1}
      onPress={() => {}}
    />
  </View>
));

const drawChannel = ({ number }: Item) => <Channel number={number} />;
const drawFilm = ({ number }: Item) => <Film number={number} />;
const channelHeight = () => ROW_HEIGHT;
const filmHeight = () => CARD_HEIGHT;

const SCENES: Record<string, () => React.ReactNode> = {
  channels: () => <ScrollList items={items} sizeOf={channelHeight} drawItem={drawChannel} />,
  posters: () => <ScrollList items={items} sizeOf={filmHeight} drawItem={drawFilm} columns={3} margin={8} />,
  flatList: () => (
    <FlatList
      data={items}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => drawChannel(item)}
      getItemLayout={(_, index) => ({ length: ROW_HEIGHT, offset: ROW_HEIGHT * index, index })}
      style={{ flex: 1 }}
    />
  ),
};

createRoot(document.querySelector('#root')!).render(SCENES[scene ?? 'channels']!());

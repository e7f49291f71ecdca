/*
 * Replaces the Home tab of the phone app with a list of buttons, then boots the app. The film,
 * series and replay buttons each look up a PlaybackRequest when pressed and pass it through launch
 * to startPlayback; the channel buttons go through playChannel with the loaded library.
 */
import { ScrollView, Text } from 'react-native';
import { api } from '@/api/api';
import type { ChannelDto } from '@/api/contracts/catalog';
import { navigate } from '@/app/navigation';
import { canCatchup } from '@/data/guide/programmes';
import { usePhoneLibrary } from '@/data/phoneLists';
import { Touchable } from '@/native/touch/Touchable';
import { TAB_PAGES } from '@/phone/pages';
import { text } from '@/phone/ui/theme';
import { episodePlayback } from '@/playback/episodeQueue';
import { filmPlayback } from '@/playback/filmPlayback';
import { launch, startPlayback } from '@/playback/launch';
import { playChannel } from '@/playback/playChannel';
import { findReplay } from '@/playback/programmeActions';
import type { PlaybackRequest } from '@/playback/request';

const Opening = ({ name, onPress }: { name: string; onPress: () => void }) => (
  <Touchable onPress={onPress} style={{ padding: 12 }}>
    <Text style={text.body}>{name}</Text>
  </Touchable>
);

/**
 * The lookup runs inside launch. A lookup that ends in null starts nothing.
 */
const play = (find: () => Promise<PlaybackRequest | null>) =>
  void launch(find, (found) => found && startPlayback(found));

/**
 * An empty catalogue leaves film undefined, and the result is null.
 */
async function firstFilm(playlistId: string) {
  const [film] = (await api.catalog.movies(playlistId, { limit: 1 })).items;
  return film ? filmPlayback({ ...film, title: film.name, itemId: film.id }) : null;
}

async function firstEpisode(playlistId: string) {
  const [series] = (await api.catalog.series(playlistId, { limit: 1 })).items;
  return series ? episodePlayback({ ...series, seriesId: series.id }, () => true, 0) : null;
}

/**
 * Needs a channel with tvArchive set and, in its guide, a programme that canCatchup accepts, since
 * neither search has a fallback.
 */
async function aReplay(channels: readonly ChannelDto[]) {
  const channel = channels.find(({ tvArchive }) => tvArchive)!;
  // 86,400,000 ms is one day, so the guide is asked for from 24 hours ago and includes programmes
  // that are already over.
  const from = new Date(Date.now() - 86_400_000).toISOString();
  const programmes = await api.catalog.epg(channel.playlistId, { channelExtId: channel.extId, from });
  const replay = await findReplay(
    channel,
    programmes.find((other) => canCatchup(channel, other, Date.now()))!,
  );
  // findReplay can answer with a string instead of a request; that becomes null, so play does
  // nothing with it.
  return typeof replay === 'string' ? null : replay;
}

/** The app, whose home page opens the player in each way. */
TAB_PAGES.Home = function Openings() {
  const library = usePhoneLibrary();
  const { playlistId, indexes } = library;
  // Until a playlist is known there is nothing to look up, so nothing is drawn.
  if (!playlistId) return null;
  return (
    <ScrollView>
      <Opening name="The guide" onPress={() => navigate('Guide')} />
      <Opening name="A film" onPress={() => play(() => firstFilm(playlistId))} />
      <Opening name="A series" onPress={() => play(() => firstEpisode(playlistId))} />
      <Opening name="A replay" onPress={() => play(() => aReplay(indexes.sortedChannels))} />
      {indexes.sortedChannels.slice(0, 100).map((channel) => (
        <Opening
          key={channel.id}
          name={channel.name}
          onPress={() => playChannel(channel, { library, onFailure: console.error })}
        />
      ))}
    </ScrollView>
  );
};

// Imported here and not at the top: static imports run before the body of a module, so the app
// would boot before Home is replaced.
void import('@/native/boot');

/*
 * Computes the channels of the sample provider and what they broadcast. A channel number leads to
 * a guide number and a quality, and the guide number alone leads through placeOf to country,
 * subject and round. Programmes are drawn from guide, day and position, so channels that share a
 * guide show the same, and asking again gives the same answer. Nothing is kept between calls. The
 * order and length of the tables are part of the arithmetic: moving or adding an entry turns
 * existing numbers into other stations.
 */
import { between, pick } from './random';
import { titleOf } from './titleFacts';
import { list } from './words';

/**
 * Where `shows` is missing, the general channels fall back on the English lists in SHOWS.
 */
type Country = { code: string; country: string; countryCode: string; brands: string[]; shows?: string[] };

/** Television as the sample provider carries it: stations by country and subject, each in several qualities. */
const COUNTRIES: Country[] = [
  {
    code: 'UK',
    country: 'United Kingdom',
    countryCode: 'GB',
    brands: list('Norvia,Albion,Lumen,Harbour,Crown,Pennine,Channel Row,Kestrel,Thistle,Severn'),
  },
  {
    code: 'DE',
    country: 'Germany',
    countryCode: 'DE',
    brands: list(
      'Kanal Birke,Nordlicht,Alpenblick,Rheinwelle,Stadtfunk,Eule,Linden,Hafen TV,Morgenrot,Kompass',
    ),
    shows: list(
      'Frühstück mit Aussicht,Küche am Deich,Das große Nachbarschaftsquiz,Unterwegs im Mittelgebirge,Wetter und Wege,Abendrunde,Häuser mit Geschichte,Donnerstagskrimi',
    ),
  },
  {
    code: 'FR',
    country: 'France',
    countryCode: 'FR',
    brands: list('Lumière,Canal Azur,Rivage,Étoile,Provence,Belle Onde,Midi,Horizon,Pavillon,Papillon'),
    shows: list(
      'Café du matin,À table avec Camille,La carte au trésor perdu,Le quiz du village,Météo des côtes,Soirée théâtre,Jardins secrets,Rendez-vous à la gare',
    ),
  },
  {
    code: 'ES',
    country: 'Spain',
    countryCode: 'ES',
    brands: list('Costa,Naranja,Plaza,Canal Sol,Meseta,Albada,Ribera,Brisa,Faro,Velero'),
    shows: list(
      'Mañanas en la plaza,Cocina de barrio,El concurso de las seis,Pueblos con mar,El tiempo y la cosecha,Noche de sobremesa,Casas con alma,Historias del tranvía',
    ),
  },
  {
    code: 'IT',
    country: 'Italy',
    countryCode: 'IT',
    brands: list('Canale Vento,Bella Vista,Laguna,Piazza,Stella,Colosseo,Tramonto,Ponte,Isola,Aurora'),
    shows: list(
      'Caffè delle otto,La cucina di Chiara,Quiz in piazza,Borghi e sentieri,Meteo del golfo,Serata a teatro,Case sul lago,Il treno della sera',
    ),
  },
  {
    code: 'TR',
    country: 'Turkey',
    countryCode: 'TR',
    brands: list('Mavi Ekran,Boğaz,Yıldız,Anadolu Işık,Kanal Lale,Ufuk,Marmara,Gün,Ege,Pusula'),
    shows: list(
      'Günaydın Mahalle,Sofrada Buluşalım,Büyük Bilgi Yarışı,Köy Yollarında,Hava ve Deniz,Akşam Sohbeti,Eski Evler Yeni Hayatlar,İskele Hikâyeleri',
    ),
  },
  {
    code: 'NL',
    country: 'Netherlands',
    countryCode: 'NL',
    brands: list('Tulp,Polder,Kanaal Noord,Waterkant,Molen,Oranjeplein,Duin,Zilver,Haven,Ster'),
    shows: list(
      'Ontbijt aan de gracht,Koken met de buren,De grote dorpsquiz,Fietsen langs de dijk,Weer en wind,Avondgasten,Huizen aan het water,Verhalen van de veerpont',
    ),
  },
  {
    code: 'PT',
    country: 'Portugal',
    countryCode: 'PT',
    brands: list('Onda,Azulejo,Lisa,Atlântico,Farol,Serra,Ribeira,Vento Norte,Douro,Sal'),
    shows: list(
      'Manhãs na ribeira,À mesa com a avó,O grande concurso da aldeia,Caminhos da serra,Tempo e marés,Serão de fado e conversa,Casas com memória,Histórias do elétrico',
    ),
  },
  {
    code: 'PL',
    country: 'Poland',
    countryCode: 'PL',
    brands: list('Bałtyk,Wisła,Kanał Dąb,Syrena,Polana,Tatra,Mazury,Iskra,Zorza,Złoty'),
    shows: list(
      'Poranek nad rzeką,Kuchnia sąsiadów,Wielki quiz podwórkowy,Szlakiem jezior,Pogoda i żagle,Wieczorne rozmowy,Domy z duszą,Opowieści z tramwaju',
    ),
  },
  {
    code: 'US',
    country: 'United States',
    countryCode: 'US',
    brands: list(
      'Summit,Liberty Lane,Prairie,Coastline,Big Sky,Redwood,Metro Nine,Frontier,Bayside,Lone Pine',
    ),
  },
];

/**
 * The position counts: it is part of the guide number and also shifts the brand. The empty subject
 * is the general channel, named by its brand alone.
 */
const SUBJECTS = ['', 'News', 'Sport', 'Cinema', 'Kids', 'Docu', 'Music', 'Series', 'Life', 'Plus'] as const;
type Subject = (typeof SUBJECTS)[number];
/**
 * The first guideCount channels are all HD, the next as many FHD, and so on; after the last
 * quality it starts over.
 */
const QUALITIES = ['HD', 'FHD', '4K', 'SD', 'HD Backup', 'FHD+', 'Low'];

export type StationCategory = { id: string; name: string };

/**
 * Countries take the ids from 1 in the order of their table, which stationOf works out again by
 * itself. With ten of them the ids end at 10, and they must stay below the fixed ones from 20 on.
 */
export const STATION_CATEGORIES: StationCategory[] = [
  ...COUNTRIES.map(({ code }, i) => ({ id: `${i + 1}`, name: `${code} | General` })),
  { id: '20', name: 'SPORT | Worldwide' },
  { id: '21', name: 'KIDS | Family' },
  { id: '22', name: 'UHD | 4K' },
  { id: '29', name: 'XXX | Adults' },
];

export type Station = {
  number: number;
  /** Without country and quality: what the picture and the guide are made of. */
  station: string;
  name: string;
  /**
   * Shared by all channels that differ only in quality; the programmes hang on it.
   */
  guide: number;
  /**
   * Null for a channel that names no guide, although `guide` still has its number.
   */
  guideId: string | null;
  categoryId: string;
  /**
   * Zero means that nothing can be watched again.
   */
  archiveDays: number;
};

/**
 * Reads the guide number like digits: country first, then subject, then round. With ten of each,
 * guide 123 is country 3 (Spain), subject 2 (Sport), round 1.
 */
const placeOf = (guide: number) => {
  const country = COUNTRIES[guide % COUNTRIES.length]!;
  const subject = SUBJECTS[Math.floor(guide / COUNTRIES.length) % SUBJECTS.length]!;
  return { country, subject, round: Math.floor(guide / (COUNTRIES.length * SUBJECTS.length)) };
};

/** Channel `number`, from 1. Several of them share a guide, as the qualities of one station do. */
export function stationOf(number: number, guideCount: number): Station {
  // With 120 guides, channel 107 has guide 106: Netherlands, general, round 1, so 'NL: Polder HD'
  // in category 7. Channel 227 has the same guide and is 'NL: Polder FHD'.
  const guide = (number - 1) % guideCount;
  const quality = QUALITIES[Math.floor((number - 1) / guideCount) % QUALITIES.length]!;
  const { country, subject, round } = placeOf(guide);
  const { brands, code } = country;
  // Each subject starts three brands further on. With ten brands, the ten subjects of a country
  // thus get ten different ones in the same round.
  const brand = brands[(round + SUBJECTS.indexOf(subject) * 3) % brands.length]!;
  // Once a subject has used up the brands, they return with a number: from round 10 on, a 2
  // follows the name.
  const series = Math.floor(round / brands.length) + 1;
  // Every 97th channel, whatever its guide would make of it. It gets its own name and category and
  // no guide id.
  const isAdult = number % 97 === 0;
  const station = isAdult
    ? `Night Lounge ${number / 97}`
    : [brand, subject, series > 1 ? series : ''].filter(Boolean).join(' ');
  // The order of the category matters: a sport channel in 4K is listed under 4K, not under sport.
  // Archive days are drawn from the guide, so qualities of one station agree, except that channel
  // numbers divisible by 3 have none.
  return {
    number,
    station,
    name: isAdult ? `XXX: ${station}` : `${code}: ${station} ${quality}`,
    guide,
    guideId: isAdult || number % 23 === 0 ? null : `${guide}.sample`,
    categoryId: isAdult
      ? '29'
      : quality === '4K'
        ? '22'
        : subject === 'Sport'
          ? '20'
          : subject === 'Kids'
            ? '21'
            : `${COUNTRIES.indexOf(country) + 1}`,
    archiveDays: number % 3 === 0 ? 0 : between(2, 7, 'archive', guide),
  };
}

/** The first sport station of each country. */
export const SPORT_STATIONS = COUNTRIES.map(({ country, countryCode }, i) => {
  // Sport is subject 2, so these are guides 20 to 29 in round 0. An endless guideCount leaves the
  // guide number as it is and the quality at the first one, which the station's name does not
  // contain anyway.
  const guide = SUBJECTS.indexOf('Sport') * COUNTRIES.length + i;
  return { name: stationOf(guide + 1, Number.POSITIVE_INFINITY).station, country, countryCode };
});

/**
 * Start and stop are milliseconds since 1970.
 */
export type Broadcast = { start: number; stop: number; title: string; description: string };

const DAY_MS = 86_400_000;
/**
 * Repeated lengths are more likely: 30 minutes comes up three times in nine, 45 twice.
 */
const LENGTHS_MIN = [15, 20, 25, 30, 30, 30, 45, 45, 60];

/** A station's programme of one day, counted in days since 1970. */
export function broadcastsOf(guide: number, day: number): Broadcast[] {
  const { subject, country } = placeOf(guide);
  const broadcasts: Broadcast[] = [];
  let start = day * DAY_MS;
  for (let i = 0; start < (day + 1) * DAY_MS; i++) {
    // Films last 90, 105, 120 or 135 minutes, the rest what the table offers.
    const lengthMin =
      subject === 'Cinema' ? 90 + 15 * between(0, 3, guide, day, i) : pick(LENGTHS_MIN, guide, day, i);
    // The last programme is cut off at midnight UTC, so one day joins the next without a gap or an
    // overlap, and each day can be computed without the one before.
    const stop = Math.min(start + lengthMin * 60_000, (day + 1) * DAY_MS);
    broadcasts.push({ start, stop, ...showOf(subject, country, [guide, day, i]) });
    start = stop;
  }
  return broadcasts;
}

/**
 * Cinema and Series are left out because showOf takes their programmes from the titles of the
 * sample.
 */
const SHOWS: Record<Exclude<Subject, 'Cinema' | 'Series'>, string[]> = {
  '': list(
    'Breakfast Together,The Midday Table,Our Town,Quiz at Six,The Evening Hour,Late Company,Market Square,Tomorrow’s Weather',
  ),
  News: list(
    'World Briefing,Headlines,The Interview,Business Hour,Press Review,Reporters Abroad,Night Desk,Parliament Live',
  ),
  Sport: list(
    'Kick-off,Match Replay,The Locker Room,Goals of the Week,Ringside,Winter Sports Special,Cycling: The Climb,Tennis Classics',
  ),
  Kids: list(
    'Tiny Planet,Captain Button,The Marmalade Gang,Count with Clara,Robo Pals,Moon Mice,Paper Dragons,Bedtime Boat',
  ),
  Docu: list(
    'Rivers of the North,How It Holds,Wild Neighbours,Lost Railways,The Deep Blue,Hands and Tools,Sky Atlas,Great Gardens',
  ),
  Music: list(
    'Morning Vinyl,Live at the Quay,Top Twenty,Jazz Cellar,Unplugged,Strings & Stories,Night Grooves,Chart Rewind',
  ),
  Life: list(
    'Home Again,Kitchen Secrets,The Flat Hunters,Ten Steps Outside,Garden Rescue,Second Chances,Slow Travel,Repair Café',
  ),
  Plus: list(
    'Classics,Best of the Week,Viewer’s Choice,The Long Read,Encore,Backstage,Short Films,Open Studio',
  ),
};
const NOTES = [
  'A new edition with guests in the studio, and your questions on the air.',
  'The best moments of the past days, and what comes next.',
  'Today from the coast: three stories that nobody saw coming.',
  'Second part. What was promised last week has to be shown tonight.',
  'An hour with people who know their trade, and one who is just starting.',
];

function showOf(subject: Subject, { shows }: Country, seeds: readonly number[]) {
  if (subject === 'Cinema' || subject === 'Series') {
    // The same titles as in the film and series lists, by an index from 0 to 400, with their own
    // description.
    const { title, overview } = titleOf(subject === 'Cinema' ? 'movie' : 'series', between(0, 400, ...seeds));
    return { title, description: overview };
  }
  // Only general channels speak the language of their country; news or sport take the shared list
  // everywhere.
  const isGeneral = subject === '' || subject === 'Life' || subject === 'Plus';
  const title = pick((isGeneral && shows) || SHOWS[subject], ...seeds, 'show');
  // The added words 'show' and 'note' make two separate draws. With the same seeds for both, the
  // note would follow from the title.
  return { title, description: pick(NOTES, ...seeds, 'note') };
}

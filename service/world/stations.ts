/*
 * Derives a sample television world by arithmetic on a channel number instead of storing it.
 * stationOf splits the number into a guide and a quality, then the guide into country, subject and
 * brand; broadcastsOf reads the subject from the same guide, so a programme fits its station. The
 * lists are therefore positional: reordering a country, brand, subject or quality gives existing
 * channels other names or categories. Broadcasts are drawn with guide, day and position as seeds,
 * and films and series are borrowed from titleOf.
 */
import { between, chance, pick } from './random';
import { titleOf } from './titleFacts';

/** Television as the sample provider carries it: stations by country and subject, each in several qualities. */
const COUNTRIES = [
  {
    code: 'UK',
    brands: [
      'Norvia',
      'Albion',
      'Lumen',
      'Harbour',
      'Crown',
      'Pennine',
      'Channel Row',
      'Kestrel',
      'Thistle',
      'Severn',
    ],
  },
  {
    code: 'DE',
    brands: [
      'Kanal Birke',
      'Nordlicht',
      'Alpenblick',
      'Rheinwelle',
      'Stadtfunk',
      'Eule',
      'Linden',
      'Hafen TV',
      'Morgenrot',
      'Kompass',
    ],
  },
  {
    code: 'FR',
    brands: [
      'Lumière',
      'Canal Azur',
      'Rivage',
      'Étoile',
      'Provence',
      'Belle Onde',
      'Midi',
      'Horizon',
      'Pavillon',
      'Papillon',
    ],
  },
  {
    code: 'ES',
    brands: ['Costa', 'Naranja', 'Plaza', 'Canal Sol', 'Meseta', 'Alba', 'Ribera', 'Brisa', 'Faro', 'Nuevo'],
  },
  {
    code: 'IT',
    brands: [
      'Canale Vento',
      'Bella Vista',
      'Laguna',
      'Piazza',
      'Stella',
      'Colosseo',
      'Tramonto',
      'Ponte',
      'Isola',
      'Aurora',
    ],
  },
  {
    code: 'TR',
    brands: [
      'Mavi Ekran',
      'Boğaz',
      'Yıldız',
      'Anadolu Işık',
      'Kanal Lale',
      'Ufuk',
      'Marmara',
      'Gün',
      'Ege',
      'Pusula',
    ],
  },
  {
    code: 'NL',
    brands: [
      'Tulp',
      'Polder',
      'Kanaal Noord',
      'Waterkant',
      'Molen',
      'Oranjeplein',
      'Duin',
      'Zilver',
      'Haven',
      'Ster',
    ],
  },
  {
    code: 'PT',
    brands: [
      'Onda',
      'Azulejo',
      'Lisa',
      'Atlântico',
      'Farol',
      'Serra',
      'Ribeira',
      'Vento Norte',
      'Douro',
      'Sal',
    ],
  },
  {
    code: 'PL',
    brands: [
      'Bałtyk',
      'Wisła',
      'Kanał Dąb',
      'Syrena',
      'Polana',
      'Tatra',
      'Mazury',
      'Iskra',
      'Zorza',
      'Złoty',
    ],
  },
  {
    code: 'US',
    brands: [
      'Summit',
      'Liberty Lane',
      'Prairie',
      'Coastline',
      'Big Sky',
      'Redwood',
      'Metro Nine',
      'Frontier',
      'Bayside',
      'Lone Pine',
    ],
  },
] as const;

/**
 * The empty first entry is the general station, which gets no subject word in its name. SHOWS is
 * keyed by these literals, so a new subject doesn't compile until it has an entry there.
 */
const SUBJECTS = ['', 'News', 'Sport', 'Cinema', 'Kids', 'Docu', 'Music', 'Series', 'Life', 'Plus'] as const;
const QUALITIES = ['HD', 'FHD', '4K', 'SD', 'HD Backup', 'FHD+', 'Low'];

export type StationCategory = { id: string; name: string };

/**
 * Ids 1 to 10 follow the order of COUNTRIES, and stationOf computes the same countryIndex + 1, so
 * both must change together.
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
  guide: number;
  /**
   * Null for adult channels and for numbers divisible by 23, though guide is filled in for them
   * too.
   */
  guideId: string | null;
  categoryId: string;
  archiveDays: number;
};

/** Channel `number`, from 1. Several of them share a guide, as the qualities of one station do. */
export function stationOf(number: number, guideCount: number): Station {
  // Both arguments must be at least 1. With 500 guides, channel 1234 has guide 233 and quality
  // index 2, which is 4K. Guide 233 gives country 3 (ES), subject 3 (Cinema) and round 2, so the
  // brand index is (2 + 9) % 10 = 1 and the name 'ES: Naranja Cinema 4K'.
  const guide = (number - 1) % guideCount;
  const quality = QUALITIES[Math.floor((number - 1) / guideCount) % QUALITIES.length]!;
  const countryIndex = guide % COUNTRIES.length;
  const country = COUNTRIES[countryIndex]!;
  const subject = SUBJECTS[Math.floor(guide / COUNTRIES.length) % SUBJECTS.length]!;
  const round = Math.floor(guide / (COUNTRIES.length * SUBJECTS.length));
  const brand = country.brands[(round + SUBJECTS.indexOf(subject) * 3) % country.brands.length]!;
  // The brands are used up after ten rounds, that is 1000 guides. Guide 1000 falls on Norvia again
  // and becomes 'Norvia 2', which keeps it apart from guide 0.
  const series = Math.floor(round / country.brands.length) + 1;
  const isAdult = number % 97 === 0;
  const station = isAdult
    ? `Night Lounge ${number / 97}`
    : [brand, subject, series > 1 ? series : ''].filter(Boolean).join(' ');
  // The order of the category tests matters: adult, then 4K, then Sport and Kids, then the
  // country. A Sport station in 4K is listed under 22, not 20. The archive length is seeded with
  // guide rather than number, so the qualities of one station ask for the same draw.
  return {
    number,
    station,
    name: isAdult ? `XXX: ${station}` : `${country.code}: ${station} ${quality}`,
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
            : `${countryIndex + 1}`,
    archiveDays: number % 3 === 0 ? 0 : between(2, 7, 'archive', guide),
  };
}

export type Broadcast = { start: number; stop: number; title: string; description: string };

const DAY_MS = 86_400_000;
/**
 * Repeated values act as weights: 30 fills three of the nine places, 45 two.
 */
const LENGTHS_MIN = [15, 20, 25, 30, 30, 30, 45, 45, 60];

/** A station's programme of one day, counted in days since 1970. */
export function broadcastsOf(guide: number, day: number): Broadcast[] {
  const subject = SUBJECTS[Math.floor(guide / COUNTRIES.length) % SUBJECTS.length]!;
  const broadcasts: Broadcast[] = [];
  let start = day * DAY_MS;
  for (let i = 0; start < (day + 1) * DAY_MS; i++) {
    const lengthMin =
      subject === 'Cinema' ? 90 + 15 * between(0, 3, guide, day, i) : pick(LENGTHS_MIN, guide, day, i);
    // Cut at midnight UTC, so a 45 minute show starting at 23:45 lasts 15 minutes. Each day can
    // then be built alone and still join the next without gap or overlap.
    const stop = Math.min(start + lengthMin * 60_000, (day + 1) * DAY_MS);
    broadcasts.push({ start, stop, ...showOf(subject, guide, day, i) });
    start = stop;
  }
  return broadcasts;
}

/**
 * Cinema and Series are empty because showOf takes their titles from titleOf before it reaches
 * this table.
 */
const SHOWS: Record<(typeof SUBJECTS)[number], string[]> = {
  '': [
    'Breakfast Together',
    'The Midday Table',
    'Our Town',
    'Quiz at Six',
    'The Evening Hour',
    'Late Company',
    'Market Square',
    'Tomorrow’s Weather',
  ],
  News: [
    'World Briefing',
    'Headlines',
    'The Interview',
    'Business Hour',
    'Press Review',
    'Reporters Abroad',
    'Night Desk',
    'Parliament Live',
  ],
  Sport: [
    'Kick-off',
    'Match Replay',
    'The Locker Room',
    'Goals of the Week',
    'Ringside',
    'Winter Sports Special',
    'Cycling: The Climb',
    'Tennis Classics',
  ],
  Cinema: [],
  Kids: [
    'Tiny Planet',
    'Captain Button',
    'The Marmalade Gang',
    'Count with Clara',
    'Robo Pals',
    'Moon Mice',
    'Paper Dragons',
    'Bedtime Boat',
  ],
  Docu: [
    'Rivers of the North',
    'How It Holds',
    'Wild Neighbours',
    'Lost Railways',
    'The Deep Blue',
    'Hands and Tools',
    'Sky Atlas',
    'Great Gardens',
  ],
  Music: [
    'Morning Vinyl',
    'Live at the Quay',
    'Top Twenty',
    'Jazz Cellar',
    'Unplugged',
    'Strings & Stories',
    'Night Grooves',
    'Chart Rewind',
  ],
  Series: [],
  Life: [
    'Home Again',
    'Kitchen Secrets',
    'The Flat Hunters',
    'Ten Steps Outside',
    'Garden Rescue',
    'Second Chances',
    'Slow Travel',
    'Repair Café',
  ],
  Plus: [
    'Classics',
    'Best of the Week',
    'Viewer’s Choice',
    'The Long Read',
    'Encore',
    'Backstage',
    'Short Films',
    'Open Studio',
  ],
};

function showOf(subject: (typeof SUBJECTS)[number], guide: number, day: number, i: number) {
  if (subject === 'Cinema' || subject === 'Series') {
    const { title, overview } = titleOf(
      subject === 'Cinema' ? 'movie' : 'series',
      between(0, 400, guide, day, i),
    );
    return { title, description: overview };
  }
  // The extra seed 'show' sets this draw apart from the one for the length, which uses the same
  // guide, day and position.
  const title = pick(SHOWS[subject], guide, day, i, 'show');
  const note =
    chance(guide, day, i, 'note') < 0.5
      ? 'A new edition with guests in the studio.'
      : 'The best moments of the past days, and what comes next.';
  return { title, description: note };
}

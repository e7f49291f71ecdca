/**
 * Holds the word lists and sentence patterns from which invented places, people, film titles and
 * plot lines can be put together. The helper cuts a text at its commas and trims the pieces, so
 * 'Cala Rossa,Drumlin' becomes two entries and the space inside the first survives. An entry can't
 * hold a comma itself, and a trailing comma would add an empty entry. Title forms and story
 * phrases carry marks such as {place} or {thing}, which stay in the text until a reader of the
 * tables replaces them. The types and GENRES derive from the table keys.
 */
const list = (text: string) => text.split(',').map((word) => word.trim());

/**
 * Values for the {place} mark, which occurs in title forms of each language and in story phrases.
 * One list serves them all, so an entry must read well after 'Return to', 'Zurück nach' and
 * 'Retour à' alike; a name that needs an article would not fit.
 */
export const PLACES = list(
  'Harrow Bay,Velmar,Ostrava Road,Port Selwyn,Lindholm,Castelmora,Kestrel Point,Marrowgate,Santa Livia,Northmoor,Elvenes,Brackwater,Villa Serrano,Dunmarra,Karaburun,Whitcombe,Valdoria,Fennick,Saint Aurelle,Tornby,Ravenscar Hill,Monteverra,Ashgrove,Cala Rossa,Hollins Ferry,Drumlin,Weissental,Pontarel,Iskele,Greyhaven',
);
/**
 * Values that suit the {name} mark of the title forms: with Mara and Compass, '{name} and the
 * {thing}' reads 'Mara and the Compass'. There are 40 entries here and 40 in LAST_NAMES, so
 * pairing the two gives 1600 full names.
 */
export const FIRST_NAMES = list(
  'Mara,Jonas,Elif,Theo,Ines,Callum,Noor,Luca,Freya,Mateo,Selin,Oskar,Amara,Felix,Lea,Tomas,Yara,Henrik,Chiara,Deniz,Nadia,Ruben,Astrid,Kofi,Salome,Emil,Priya,Anton,Camille,Iker,Hana,Willem,Zeynep,Rory,Liv,Pablo,Greta,Samir,Edda,Marco',
);
/**
 * Kept apart from the first names, so a pair need not share an origin: Elif Sørensen is as
 * possible as Elif Aksoy.
 */
export const LAST_NAMES = list(
  'Vance,Lindqvist,Aksoy,Moretti,Okafor,Hartmann,Delacroix,Reyes,Whitlock,Sørensen,Demir,Castell,Novak,Brannigan,Ferro,Ilves,Marchetti,Osei,Winther,Kaya,Thorne,Belmonte,Achterberg,Rautio,Sandoval,Keller,Duarte,Malloy,Petrov,Yilmaz,Carver,Lindgren,Bianchi,Amadi,Falk,Roussel,Horvat,Quigley,Sandberg,Varga',
);

/** What films are called, by the language that they were made in. */
export const TITLE_WORDS = {
  en: {
    things: list(
      'Lighthouse,Cartographer,Orchard,Harbour,Clockmaker,Tide,Ferry,Witness,Signal,Bridge,Letter,Swimmer,Archivist,Lantern,Beekeeper,Glasshouse,Horizon,Locksmith,Meridian,Apprentice,Observatory,Passenger,Vineyard,Quarry,Violin,Telegraph,Sparrow,Understudy,Staircase,Carousel,Inheritance,Frontier,Kingfisher,Projectionist,Compass,Cathedral,Wager,Ledger,Nightingale,Platform',
    ),
    kinds: list(
      'Quiet,Last,Hollow,Paper,Borrowed,Northern,Crimson,Hidden,Forgotten,Silver,Patient,Burning,Distant,Seventh,Unwritten,Restless,Midnight,Broken,Golden,Second,Frozen,Wandering,Velvet,Perfect,Stolen,Iron,Sleepless,Scarlet,Empty,Honest',
    ),
    forms: [
      'The {kind} {thing}',
      '{kind} {thing}',
      'The {thing} of {place}',
      'Return to {place}',
      'What the {thing} Knew',
      'Beneath the {thing}',
      "The {thing}'s Daughter",
      'Letters from {place}',
      '{name} and the {thing}',
      'A {thing} in Winter',
      'Leaving {place}',
      'The {kind} Summer',
      'Seven Days in {place}',
      'After the {thing}',
    ],
  },
  de: {
    things: list(
      'Leuchtturm,Uhrmacher,Garten,Winter,Hafen,Fährmann,Spiegel,Sommer,Zug,Brief,Wald,Schlüssel,Nachbar,Fluss,Turm',
    ),
    kinds: list('stille,letzte,verlorene,kalte,fremde,silberne,geheime,lange,zweite,rote'),
    forms: [
      'Der {kind} {thing}',
      'Zurück nach {place}',
      'Unter dem {thing}',
      '{name} und der {thing}',
      'Ein {thing} für {name}',
    ],
  },
  fr: {
    things: list(
      'phare,jardin,horloger,hiver,passager,violon,témoin,pont,secret,voyage,silence,miroir,départ,été,refuge',
    ),
    kinds: list('oublié,dernier,perdu,lointain,fragile,rouge,invisible,brûlant'),
    forms: [
      'Le {thing} {kind}',
      'Retour à {place}',
      'Le {thing} de {name}',
      'Sous le {thing}',
      'Un {thing} à {place}',
    ],
  },
  es: {
    things: list(
      'faro,jardín,relojero,invierno,viajero,testigo,puente,secreto,silencio,espejo,verano,naranjo',
    ),
    kinds: list('olvidado,perdido,lejano,escondido,rojo,eterno,dormido'),
    forms: ['El {thing} {kind}', 'Volver a {place}', 'El {thing} de {name}', 'Bajo el {thing}'],
  },
  it: {
    things: list('faro,giardino,orologiaio,inverno,viaggio,testimone,ponte,segreto,silenzio,mare,vento'),
    kinds: list('dimenticato,perduto,lontano,nascosto,rosso,fragile'),
    forms: ['Il {thing} {kind}', 'Ritorno a {place}', 'Il {thing} di {name}'],
  },
  tr: {
    things: list('Deniz Feneri,Bahçe,Saatçi,Yolcu,Tanık,Köprü,Sır,Sessizlik,Ayna,Rüzgar,Liman'),
    kinds: list('Kayıp,Son,Uzak,Gizli,Kırmızı,Unutulan'),
    forms: ['{kind} {thing}', '{place} Dönüşü', '{name} ve {thing}'],
  },
} as const;

/**
 * The union of the table's keys, 'en' to 'tr'. Take things, kinds and forms from the same
 * language, because the forms fix the article and the word order: 'El {thing} {kind}' with faro
 * and perdido gives 'El faro perdido'. The German and Spanish nouns are masculine to match 'Der'
 * and 'El', and a feminine one would break the forms. Not every form uses every mark; 'Return to
 * {place}' needs neither thing nor kind.
 */
export type Language = keyof typeof TITLE_WORDS;

/** By genre: who it is about, what happens, and what is at stake. */
export const STORIES = {
  Drama: {
    who: list(
      'a retired ferry captain,a young cellist,two estranged sisters,a village teacher,a widowed baker',
    ),
    what: list(
      'returns to {place} after twenty years,finds a box of unsent letters,has to sell the family house,takes in a stranger for the winter',
    ),
    stake: list(
      'and learns what the others never said,while the town decides whom to forgive,until the past knocks on the door',
    ),
  },
  Thriller: {
    who: list('a night-shift archivist,a suspended detective,a court interpreter,a harbour pilot'),
    what: list(
      'finds her own name in a closed file,misses the last train out of {place},hears a confession that was meant for somebody else',
    ),
    stake: list(
      'and has until morning to prove it,but the only witness is already gone,while someone rewrites the evidence',
    ),
  },
  Comedy: {
    who: list(
      'a wedding planner afraid of commitment,the worst choir of {place},three flatmates and a goat,a magician without a licence',
    ),
    what: list(
      'wins a hotel that nobody wants,gets mistaken for the new mayor,has to share one stage with the competition',
    ),
    stake: list(
      'and nothing goes to plan,which would be fine if the in-laws were not watching,until the lie becomes quite comfortable',
    ),
  },
  Adventure: {
    who: list('a mapmaker and her nephew,a grounded pilot,the crew of a river steamer,an exiled falconer'),
    what: list(
      'follows a map that changes with the tide,sets out for the lost mine of {place},carries a message across the mountains',
    ),
    stake: list(
      'before the first snow closes the pass,with half the country on their heels,and finds more than gold',
    ),
  },
  'Science Fiction': {
    who: list(
      'the last engineer of an orbital farm,a linguist on her final contract,a repair drone and a runaway',
    ),
    what: list(
      'receives a call from a ship that was never built,wakes up one day before everyone else,finds a garden where none can grow',
    ),
    stake: list(
      'and must decide who gets to go home,while the station falls out of the sky,as the signal starts to answer',
    ),
  },
  Crime: {
    who: list('a safe-cracker on parole,an honest customs officer,a family of forgers'),
    what: list(
      'agrees to one last night in {place},steals a painting that was stolen before,opens the wrong container',
    ),
    stake: list('and everyone wants a share,but the police are the smaller problem,until the bill arrives'),
  },
  Romance: {
    who: list('a lighthouse keeper and a radio host,two rival florists,a violin maker and her landlord'),
    what: list(
      'spends a summer in {place},writes letters to the wrong address,keeps meeting on delayed trains',
    ),
    stake: list('and neither wants to say it first,while the season runs out,with one ticket too few'),
  },
  Documentary: {
    who: list('the fishermen of {place},a mountain rescue team,the last handloom weavers'),
    what: list('opens the doors for one year,faces the hardest winter in memory,passes the craft on'),
    stake: list('in pictures that stay with you,told in their own words,with unseen footage'),
  },
} as const;

/**
 * The parts of one genre read as a sentence in the order who, what, stake: 'a grounded pilot',
 * 'carries a message across the mountains', 'before the first snow closes the pass'. The {place}
 * mark can stand in who as well as in what, as in 'the fishermen of {place}', so both parts need
 * it replaced.
 */
export type Genre = keyof typeof STORIES;
/**
 * Object.keys is typed as string[], hence the cast, which holds because the keys come from STORIES
 * itself. The order is the written one, from Drama to Documentary, so moving a genre in the table
 * moves it here.
 */
export const GENRES = Object.keys(STORIES) as Genre[];

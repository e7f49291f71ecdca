/**
 * Supplies the vocabulary for made-up films and people: plain word pools, story parts for nine
 * genres and film words in five languages. Each pool is written as one comma-separated string and
 * cut into an array by this helper when the module loads, so an entry can't contain a comma
 * itself. Only the blanks around an entry are removed, which keeps 'Piano Tuner' whole, and a
 * trailing comma would add an empty entry. Slots such as {place} and pairs such as
 * 'faro=Lighthouse' pass through as written.
 */
export const list = (text: string) => text.split(',').map((word) => word.trim());

/**
 * Bare names without an article, since the patterns below bring their own words around the slot:
 * 'Return to {place}' would read 'Return to Velmar', and 'The {place} Job' 'The Velmar Job'. The
 * same kind of name has to suit the foreign forms, such as 'Volver a {place}'.
 */
export const PLACES = list(
  'Harrow Bay,Velmar,Ostrava Road,Port Selwyn,Lindholm,Castelmora,Kestrel Point,Marrowgate,Santa Livia,Northmoor,Elvenes,Brackwater,Villa Serrano,Dunmarra,Karaburun,Whitcombe,Valdoria,Fennick,Saint Aurelle,Tornby,Ravenscar Hill,Monteverra,Ashgrove,Cala Rossa,Hollins Ferry,Drumlin,Weissental,Pontarel,Greyhaven',
);
/**
 * Kept apart from the family names: 40 here and 40 there allow 1,600 different full names. Alone,
 * one also has to fit a title such as '{name} Can’t Sleep', so each is a single word.
 */
export const FIRST_NAMES = list(
  'Mara,Jonas,Elif,Theo,Ines,Callum,Noor,Luca,Freya,Mateo,Selin,Oskar,Amara,Felix,Lea,Tomas,Yara,Henrik,Chiara,Deniz,Nadia,Ruben,Astrid,Kofi,Salome,Emil,Priya,Anton,Camille,Iker,Hana,Willem,Zeynep,Rory,Liv,Pablo,Greta,Samir,Edda,Marco',
);
/**
 * Letters such as the 'ø' in 'Sørensen' are stored as they are, so a comparison with a plain
 * 'Sorensen' fails unless the comparing side folds them. A new entry brings 40 more full names,
 * one for each first name; a repeated one brings none.
 */
export const LAST_NAMES = list(
  'Vance,Lindqvist,Aksoy,Moretti,Okafor,Hartmann,Delacroix,Reyes,Whitlock,Sørensen,Demir,Castell,Novak,Brannigan,Ferro,Ilves,Marchetti,Osei,Winther,Kaya,Thorne,Belmonte,Achterberg,Rautio,Sandoval,Keller,Duarte,Malloy,Petrov,Yilmaz,Carver,Lindgren,Bianchi,Amadi,Falk,Roussel,Horvat,Quigley,Sandberg,Varga',
);

/**
 * Singular roles without an article, because the patterns set 'the' or a possessive ending
 * themselves: 'The {person}’s Map' would become 'The Beekeeper’s Map'. A plural such as 'Bakers'
 * would break 'The {person} Is Missing', where the verb is singular.
 */
export const PEOPLE = list(
  'Cartographer,Clockmaker,Beekeeper,Archivist,Locksmith,Apprentice,Ferryman,Witness,Projectionist,Understudy,Translator,Piano Tuner,Night Porter,Glassblower,Lamplighter,Gardener,Falconer,Bookbinder,Swimmer,Stowaway,Watchmaker,Signalman,Violinist,Baker,Innkeeper',
);
/**
 * No story pattern puts 'a' or 'an' before this slot, so entries may start with a vowel or a
 * consonant: 'Orchard' and 'Bridge' both work in 'Mind the {thing}'. A new pattern with 'A
 * {thing}' would yield 'A Orchard'.
 */
export const THINGS = list(
  'Lighthouse,Orchard,Harbour,Tide,Signal,Bridge,Letter,Lantern,Glasshouse,Meridian,Observatory,Vineyard,Quarry,Violin,Telegraph,Sparrow,Staircase,Carousel,Kingfisher,Compass,Ledger,Nightingale,Platform,River,Garden,Snowfall,Photograph,Atlas',
);
/**
 * Words that can stand before a noun: 'The {kind} {thing}' with 'Amber' and 'Lantern' gives 'The
 * Amber Lantern'. The 25 entries here and the 28 things make 700 titles from that one pattern.
 * Ordinals such as 'Seventh' and nouns such as 'Paper' fit too, as the patterns never inflect the
 * slot.
 */
export const KINDS = list(
  'Quiet,Last,Hollow,Paper,Borrowed,Northern,Amber,Hidden,Forgotten,Silver,Patient,Burning,Distant,Seventh,Unwritten,Restless,Midnight,Broken,Second,Wandering,Velvet,Stolen,Iron,Sleepless,Honest',
);

/**
 * What is told, by genre: other genres that go with it, the films' names, who it is about, what happens and
 * what is at stake. The parts go together in any combination.
 */
export const STORIES = {
  Drama: {
    also: list('Romance,Crime,Family'),
    names: list(
      'The {kind} {thing},What the {person} Knew,Letters from {place},The {person}’s Winter,After the {thing},Leaving {place},The {thing} and the {person}',
    ),
    who: list(
      'a retired ferry captain,a young cellist,the elder of two sisters,a village teacher,a widowed baker,the last doctor on an island',
    ),
    what: list(
      'returns to {place} after twenty years,finds a box of unsent letters,has to sell the family house,takes in a stranger for the winter,agrees to speak at the funeral of an old rival',
    ),
    stake: list(
      'and learns what the others never said,while the town decides whom to forgive,until the past knocks on the door,and for the first time somebody listens',
    ),
  },
  Thriller: {
    also: list('Crime,Drama,Science Fiction'),
    names: list(
      'The {place} Protocol,No Witness in {place},The {kind} Corridor,The {person} Is Missing,Nobody Leaves {place},{kind} Ground,Three Lies of the {person}',
    ),
    who: list(
      'a night-shift archivist,a suspended detective,a court interpreter,a harbour pilot,a sound engineer with perfect hearing',
    ),
    what: list(
      'finds a familiar name in a closed file,misses the last train out of {place},hears a confession that was meant for somebody else,receives a photograph that will be taken tomorrow',
    ),
    stake: list(
      'and has until morning to prove it,but the only witness is already gone,while someone rewrites the evidence,and the phone rings again',
    ),
  },
  Comedy: {
    also: list('Romance,Family,Crime'),
    names: list(
      'Never Trust the {person},My Neighbour the {person},Who Invited the {person}?,{place} Is Fully Booked,The Wrong {person},Mind the {thing}',
    ),
    who: list(
      'a wedding planner afraid of commitment,the worst choirmaster in {place},a magician without a licence,an honest estate agent,a retired stuntman',
    ),
    what: list(
      'wins a hotel that nobody wants,is mistaken for the new mayor,has to share one stage with the competition,promises three families the same Christmas',
    ),
    stake: list(
      'and nothing goes to plan,which would be fine if the in-laws were not watching,until the lie becomes quite comfortable,and then the goat gets out',
    ),
  },
  Adventure: {
    also: list('Family,Drama,Science Fiction'),
    names: list(
      'The Road to {place},{name} and the {kind} {thing},The {thing} of {place},Beyond the {kind} River,The {person}’s Map,Return to {place}',
    ),
    who: list(
      'a mapmaker with one good eye,a grounded pilot,the youngest hand on a river steamer,an exiled falconer,a mountain guide who fears heights',
    ),
    what: list(
      'follows a map that changes with the tide,sets out for the lost mine of {place},carries a message across the mountains,wakes up on the wrong ship',
    ),
    stake: list(
      'before the first snow closes the pass,with half the country in pursuit,and finds more than gold,but the compass points to somebody else',
    ),
  },
  'Science Fiction': {
    also: list('Thriller,Adventure,Drama'),
    names: list(
      'The {thing} Signal,{place} Station,Orbit of the {person},{kind} Gravity,The {kind} Colony,Nine Days to {place},Echo of {place}',
    ),
    who: list(
      'the last engineer of an orbital farm,a linguist on her final contract,a repair drone with a sense of duty,the first child born on the way',
    ),
    what: list(
      'receives a call from a ship that was never built,wakes up one day before everyone else,finds a garden where none can grow,hears the station breathe',
    ),
    stake: list(
      'and must decide who gets to go home,while the station falls out of the sky,as the signal starts to answer,and the stars are in the wrong place',
    ),
  },
  Crime: {
    also: list('Thriller,Drama,Comedy'),
    names: list(
      'The {place} Job,The {person} and the Thief,One Night in {place},The {kind} Ledger,Honour in {place},The Price of the {thing}',
    ),
    who: list(
      'a safe-cracker on parole,an honest customs officer,the heir to a family of forgers,a getaway driver who has sold the car',
    ),
    what: list(
      'agrees to one last night in {place},steals a painting that was stolen before,opens the wrong container,is hired to rob an old friend',
    ),
    stake: list(
      'and everyone wants a share,but the police are the smaller problem,until the bill arrives,and only one of them can count',
    ),
  },
  Romance: {
    also: list('Comedy,Drama'),
    names: list(
      'The {person} Next Door,Meet Me in {place},{name} in Winter,Dancing with the {person},One {kind} Summer,Dear {name}',
    ),
    who: list(
      'a lighthouse keeper with a radio show,the better of two florists,a violin maker behind with the rent,a translator of love letters',
    ),
    what: list(
      'spends a summer in {place},writes to the wrong address,keeps meeting the same stranger on delayed trains,has to organise an old flame’s wedding',
    ),
    stake: list(
      'and neither wants to say it first,while the season runs out,with one ticket too few,until the answer comes by post',
    ),
  },
  Family: {
    also: list('Adventure,Comedy'),
    names: list(
      '{name} and the {thing},The {person}’s Dragon,The Smallest {person} in {place},{name} Can’t Sleep,The Flying {thing},A Bear for {name}',
    ),
    who: list(
      'a boy who collects echoes,the smallest fox in {place},a girl with a borrowed submarine,a dragon afraid of matches',
    ),
    what: list(
      'finds a door at the bottom of the garden,has one night to bring back the moon,enters the great soapbox race,must teach a bear to whisper',
    ),
    stake: list(
      'and everybody else is asleep,with a little help from grandmother,before the school bell rings,and the pancakes are getting cold',
    ),
  },
  Documentary: {
    also: list('Documentary'),
    names: list(
      'One Year in {place},Hands of {place},Wild {place},The Keepers of {place},Under the {kind} Ice,Inside the {thing}',
    ),
    who: list(
      'a fishing village near {place},a mountain rescue team,the last workshop of its kind,a night train with its crew',
    ),
    what: list(
      'opens its doors for one year,faces the hardest winter in memory,passes the craft on,gets ready for a day that comes once in a lifetime',
    ),
    stake: list(
      'in pictures that stay with you,told in the words of those who were there,with footage never shown before',
    ),
  },
} as const;

/**
 * Derived from the keys, so a genre added to the table joins the type by itself. The names under
 * 'also' get no such check: the helper returns string[], and a misspelt genre there still
 * compiles. Each has to match a key letter for letter, including the space in 'Science Fiction',
 * to be found in the table.
 */
export type Genre = keyof typeof STORIES;
/**
 * The cast is needed because Object.keys is typed as string[]. The order is that of the table,
 * from 'Drama' at index 0 to 'Documentary' at index 8. A genre put in the middle moves the index
 * of those after it, which would change a choice made by index.
 */
export const GENRES = Object.keys(STORIES) as Genre[];

/** Films from elsewhere: each word with its English one. The words go together grammatically in any combination. */
export const FOREIGN = {
  de: {
    things: list(
      'Leuchtturm=Lighthouse,Uhrmacher=Clockmaker,Garten=Garden,Winter=Winter,Hafen=Harbour,Fährmann=Ferryman,Spiegel=Mirror,Sommer=Summer,Brief=Letter,Wald=Forest,Schlüssel=Key,Nachbar=Neighbour,Fluss=River,Turm=Tower',
    ),
    kinds: list(
      'stille=Quiet,letzte=Last,verlorene=Lost,kalte=Cold,fremde=Strange,silberne=Silver,gläserne=Glass,zweite=Second,rote=Red',
    ),
    forms: list(
      'Der {kind} {thing}=The {kind} {thing},Zurück nach {place}=Back to {place},Johanna und der {thing}=Johanna and the {thing},Ein {thing} für Emmi=One {thing} for Emmi',
    ),
  },
  fr: {
    things: list(
      'phare=Lighthouse,jardin=Garden,passager=Passenger,violon=Violin,témoin=Witness,pont=Bridge,secret=Secret,voyage=Journey,silence=Silence,miroir=Mirror,départ=Departure,refuge=Refuge',
    ),
    kinds: list(
      'oublié=Forgotten,perdu=Lost,lointain=Distant,fragile=Fragile,rouge=Red,invisible=Invisible,brûlant=Burning',
    ),
    forms: list(
      'Le {thing} {kind}=The {kind} {thing},Retour à {place}=Return to {place},Le {thing} de Colette=Colette’s {thing},Un {thing} à {place}=One {thing} in {place}',
    ),
  },
  es: {
    things: list(
      'faro=Lighthouse,jardín=Garden,relojero=Clockmaker,invierno=Winter,viajero=Traveller,testigo=Witness,puente=Bridge,secreto=Secret,silencio=Silence,espejo=Mirror,verano=Summer,naranjo=Orange Tree',
    ),
    kinds: list(
      'olvidado=Forgotten,perdido=Lost,lejano=Distant,escondido=Hidden,rojo=Red,eterno=Endless,dormido=Sleeping',
    ),
    forms: list(
      'El {thing} {kind}=The {kind} {thing},Volver a {place}=Back to {place},El {thing} de Lucía=Lucía’s {thing}',
    ),
  },
  it: {
    things: list(
      'faro=Lighthouse,giardino=Garden,viaggio=Journey,testimone=Witness,ponte=Bridge,segreto=Secret,silenzio=Silence,mare=Sea,vento=Wind,treno=Train,violino=Violin',
    ),
    kinds: list(
      'dimenticato=Forgotten,perduto=Lost,lontano=Distant,nascosto=Hidden,rosso=Red,fragile=Fragile',
    ),
    forms: list(
      'Il {thing} {kind}=The {kind} {thing},Ritorno a {place}=Return to {place},Il {thing} di Ginevra=Ginevra’s {thing}',
    ),
  },
  tr: {
    things: list(
      'Fener=Lantern,Bahçe=Garden,Saatçi=Clockmaker,Yolcu=Passenger,Tanık=Witness,Köprü=Bridge,Sır=Secret,Sessizlik=Silence,Ayna=Mirror,Rüzgâr=Wind,Liman=Harbour',
    ),
    kinds: list('Kayıp=Lost,Son=Last,Uzak=Distant,Gizli=Hidden,Kırmızı=Red,Yarım=Half'),
    forms: list(
      '{kind} {thing}=The {kind} {thing},{place} Yolu=The Road to {place},Defne ve {thing}=Defne and the {thing}',
    ),
  },
} as const;
/**
 * Each entry in the table holds two texts split by '=', with the same slots on both sides of a
 * form. 'stille=Quiet' and 'Leuchtturm=Lighthouse' turn 'Der {kind} {thing}=The {kind} {thing}'
 * into 'Der stille Leuchtturm' and 'The Quiet Lighthouse'. The articles are fixed in the forms, so
 * a noun added for German, French, Spanish or Italian has to be masculine, and a French one must
 * not start with a vowel, or 'Le' would be wrong.
 */
export type Foreign = keyof typeof FOREIGN;

/*
 * Lays out the details of what plays in a scrolling column: title, chips, favourite button,
 * picture with overview, then the caller's children. The texts come in as props, while picture and
 * audio are read from the player and become badges. Parts without content are left out, except the
 * row of chips, which keeps its place.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { titleSavedAs } from '@/data/savedAs';
import { LongText } from '@/native/LongText';
import { FavoriteButton } from '@/phone/titles/FavoriteButton';
import { Overview } from '@/phone/titles/Overview';
import { Chip, ChipRow } from '@/phone/ui/Chip';
import { Poster } from '@/phone/ui/Poster';
import { mradius, space, text } from '@/phone/ui/theme';
import { techBadges } from '@/playback/badges';
import { usePlaying } from '@/playback/usePlaying';

type TitleDetailsProps = {
  /** What plays: the film or the series is saved by it. */
  canonicalRef?: string;
  title: string;
  /** Before what the stream tells of itself. */
  fact?: string | number | null;
  overview?: string | null;
  /** A picture of the episode. */
  stillUrl?: string | null;
  children?: ReactNode;
};

/** A film or an episode that plays. Its button stands still while the texts arrive. */
export function TitleDetails(props: TitleDetailsProps) {
  const { canonicalRef = '', title, fact, overview, stillUrl, children } = props;
  const { t } = useTranslation();
  const picture = usePlaying((state) => state.picture);
  const audio = usePlaying((state) => state.audio);
  // The button is drawn only if this gives a target.
  const savedAs = titleSavedAs(canonicalRef, title);
  // The caller's fact comes first, as text: 1994 becomes '1994', while null, 0 or an empty text
  // adds no chip. Each label is also its chip's key, so labels should differ.
  const facts = [...(fact ? [`${fact}`] : []), ...techBadges({ picture, audio }, t)];
  return (
    <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.details}>
      <LongText role="heading" lines={2} style={styles.title}>
        {title}
      </LongText>
      <View style={styles.facts}>
        <ChipRow>
          {facts.map((label) => (
            <Chip key={label} label={label} />
          ))}
        </ChipRow>
      </View>
      {savedAs && (
        <View style={styles.button}>
          <FavoriteButton target={savedAs} />
        </View>
      )}
      {(overview || stillUrl) && (
        <View style={styles.about}>
          {stillUrl && (
            <View style={styles.still}>
              <Poster url={stillUrl} label={`${fact ?? ''}`} artWidth={2 * STILL.width} />
            </View>
          )}
          <View style={styles.overview}>{!!overview && <Overview>{overview}</Overview>}</View>
        </View>
      )}
      {children}
    </ScrollView>
  );
}

/**
 * The poster is asked for art at twice this width, 256 for 128, so that it stays sharp on dense
 * screens.
 */
const STILL = { width: 128, height: 72 };

/**
 * The minimum height of the facts holds their row open before any badge is known, so the button
 * below doesn't jump when they arrive. The overview needs minWidth 0 to wrap beside the picture.
 */
const styles = StyleSheet.create({
  details: { gap: space.md, paddingTop: space.md, paddingBottom: space.xl },
  title: { ...text.title, marginHorizontal: space.md },
  facts: { minHeight: 22, marginHorizontal: space.md },
  button: { flexDirection: 'row', marginHorizontal: space.md },
  about: { flexDirection: 'row' },
  still: { ...STILL, marginLeft: space.md, borderRadius: mradius.sm, overflow: 'hidden' },
  overview: { flex: 1, minWidth: 0 },
});

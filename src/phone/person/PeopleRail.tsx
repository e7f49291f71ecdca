/*
 * Draws a sideways rail of people with photo, name and, where given, a line about their part. The
 * list is cut to a maximum and given ids, then Rail draws it with fixed sizes. A press pushes the
 * Person page with the id and the name, so that page has a name to show before its data arrives.
 */
import { memo, useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { useRootNav } from '@/phone/shell/routes';
import { Poster } from '@/phone/ui/Poster';
import { RAIL_GAP, Rail } from '@/phone/ui/Rail';
import { colors, mradius, text } from '@/phone/ui/theme';

type Person = {
  name: string;
  /** Whom they play, or what they are known for. */
  character?: string | null;
  profileUrl?: string | null;
  /**
   * Without it there is no page to open, and the card is disabled.
   */
  tmdbId?: number | null;
};

type Member = Person & { id: string };

const MAX_PEOPLE = 20;
const PHOTO = { width: 104, height: 132 };

/** Faces; each that is known opens a page of their own. */
export function PeopleRail({ title, people }: { title: string; people: readonly Person[] }) {
  // The position is part of the id, so two people of the same name stay distinct: "0 Sam" and "1
  // Sam".
  const members = useMemo(
    () => people.slice(0, MAX_PEOPLE).map((person, i) => ({ ...person, id: `${i} ${person.name}` })),
    [people],
  );
  // The height is 132 + 42 = 174: the photo, and room for the two lines of text below it.
  return (
    <Rail
      title={title}
      items={members}
      sizeOf={memberSpace}
      height={PHOTO.height + 42}
      drawItem={drawMember}
    />
  );
}

const memberSpace = () => PHOTO.width + RAIL_GAP;
const drawMember = (member: Member) => <MemberCard member={member} />;

const MemberCard = memo(function MemberCard({ member }: { member: Member }) {
  const { name, character, profileUrl, tmdbId } = member;
  const { push } = useRootNav();
  // `disabled` is what makes the `tmdbId!` in onPress hold.
  return (
    <Touchable
      label={name}
      disabled={!tmdbId}
      pressedOpacity={0.72}
      onPress={() => push('Person', { tmdbId: tmdbId!, name })}
      style={{ width: PHOTO.width }}
    >
      <View style={styles.photo}>
        <Poster url={profileUrl} label={initialsOf(name)} artWidth={2 * PHOTO.width} />
      </View>
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {!!character && (
        <Text numberOfLines={1} style={text.caption}>
          {character}
        </Text>
      )}
    </Touchable>
  );
});

/** Of the first and the last word: the name itself stands below. */
function initialsOf(name: string): string {
  // The filter drops the empty pieces that spaces at either end leave behind.
  const words = name.split(/\s+/).filter(Boolean);
  // "Mary Jane Doe" gives Mary and Doe, thus MD; a single word gives one letter.
  const ends = words.length > 1 ? [words[0]!, words.at(-1)!] : words;
  // Spreading the word splits it by code points, so a character outside the basic plane isn't cut
  // in half. A blank name gives '?'.
  return ends.map((word) => [...word][0]!.toUpperCase()).join('') || '?';
}

const styles = StyleSheet.create({
  photo: { ...PHOTO, borderRadius: mradius.md, backgroundColor: colors.surfaceRaised, overflow: 'hidden' },
  name: { ...text.label, marginTop: 6, lineHeight: 18 },
});

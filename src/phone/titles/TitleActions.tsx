/*
 * Draws the main button of a title's page, and below it the buttons for its watched state and for
 * following it. It decides nothing about playback: label, start and busy state come ready in
 * `play`. The middle button only opens the managing of marks through `manage` and writes none
 * itself.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { Followable } from '@/data/follows';
import type { TraktLook } from '@/data/links/traktLook';
import { TraktLogo } from '@/drawings/traktMarks';
import { CheckIcon, PlayIcon } from '@/phone/ui/icons';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import { ActionButton } from './ActionButton';
import { FavoriteButton } from './FavoriteButton';
import { WatchedMark } from './WatchedMark';

/** It waits until it knows what to start. */
export type TitlePlay = { label: string; start: (() => void) | null; isBusy: boolean };

/**
 * Two kinds of absence differ here. A null `play` replaces the button with a dashed note, while a
 * `play` whose `start` is null keeps the button and its label but disables it.
 */
type TitleActionsProps = {
  /** Null where no list has the title. */
  play: TitlePlay | null;
  watched: { isWatched: boolean; look: TraktLook; manage: () => void };
  favorite: Followable;
};

/** They stand still from the first frame on, whatever else comes. */
export function TitleActions({ play, watched, favorite }: TitleActionsProps) {
  const { t } = useTranslation();
  // `look` chooses both icon and label. The plain one has a check in the button's colour, watched
  // or not. Any other is labelled Trakt and changes from the logo to the watched mark once the
  // title was watched.
  const { isWatched, look, manage } = watched;
  return (
    <View style={styles.actions}>
      {play ? (
        <ActionButton
          kind="primary"
          icon={(color) => <PlayIcon size={20} color={color} />}
          label={play.label}
          isBusy={play.isBusy}
          isDisabled={!play.start}
          onPress={() => play.start?.()}
        />
      ) : (
        <View style={styles.missing}>
          <Text style={text.small}>{t('tv.detail.notInPlaylist')}</Text>
        </View>
      )}
      <View style={styles.row}>
        <ActionButton
          isActive={isWatched}
          icon={(color) =>
            look === 'plain' ? (
              <CheckIcon size={18} color={color} />
            ) : isWatched ? (
              <WatchedMark look={look} size={18} />
            ) : (
              <TraktLogo size={18} />
            )
          }
          label={look === 'plain' ? t('tv.watchManager.localTitle') : 'Trakt'}
          onPress={manage}
        />
        <FavoriteButton target={favorite} />
      </View>
    </View>
  );
}

/**
 * The note has a fixed height, so its box doesn't depend on the text inside.
 */
const styles = StyleSheet.create({
  actions: { maxWidth: 520, gap: space.sm, marginTop: space.md, marginHorizontal: space.md },
  row: { flexDirection: 'row', gap: space.sm },
  missing: {
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.outline,
    borderRadius: mradius.md,
  },
});

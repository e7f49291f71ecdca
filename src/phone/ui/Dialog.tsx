/*
 * Shows a title, a text and the caller's buttons on a card over the page. `PageOver` gets the open
 * state and the way to close, and the card is laid out inside it; what an answer does is up to the
 * caller. The buttons stand outside the scrolling part, so a long text doesn't push them out of
 * reach.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { PageOver } from '@/native/over/PageOver';
import { colors, mradius, space, text } from './theme';

export type DialogProps = {
  isOpen: boolean;
  /** Back, or a press beside it. */
  onClose: () => void;
  title: string;
  body: string;
  /** Its buttons, one below the other. */
  children: ReactNode;
};

/** A message in the middle of the screen that waits for an answer. */
export function Dialog({ isOpen, onClose, title, body, children }: DialogProps) {
  const { t } = useTranslation();
  return (
    <PageOver
      isOpen={isOpen}
      onClose={onClose}
      label={title}
      closeLabel={t('common.close')}
      scrim={colors.scrim}
    >
      <View style={styles.middle}>
        <View style={styles.card}>
          <ScrollView style={styles.texts}>
            <Text role="heading" style={text.title}>
              {title}
            </Text>
            <Text style={styles.body}>{body}</Text>
          </ScrollView>
          {children}
        </View>
      </View>
    </PageOver>
  );
}

/**
 * `box-none` lets a press beside the card through to what lies beneath, so this full-size layer
 * doesn't swallow it. The card grows no higher than the space inside the padding; beyond that the
 * text scrolls. With `flexGrow: 0` a short text takes no more height than it needs.
 */
const styles = StyleSheet.create({
  middle: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    padding: space.lg,
    pointerEvents: 'box-none',
  },
  card: {
    width: '100%',
    maxWidth: 400,
    maxHeight: '100%',
    gap: space.sm,
    padding: space.lg,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.lg,
    backgroundColor: colors.surface,
  },
  texts: { flexGrow: 0, marginBottom: space.sm },
  body: { ...text.body, marginTop: space.sm, color: colors.textSecondary },
});

/*
 * Puts a back button at the left of the shared screen header. `BackButton` can also be used by
 * itself, but has to be inside a navigator, as it takes `goBack` from there.
 */
import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { BackIcon } from './icons';
import { ScreenHeader } from './ScreenHeader';
import { colors, TOUCH } from './theme';

/** The top of a page that lies over the tabs, with the way back. */
export const PageHeader = (props: { title: string; right?: ReactNode }) => (
  <ScreenHeader left={<BackButton />} {...props} />
);

export function BackButton() {
  const { t } = useTranslation();
  const { goBack } = useNavigation();
  return (
    <Touchable label={t('common.back')} onPress={goBack} style={styles.back}>
      <BackIcon size={22} color={colors.textPrimary} />
    </Touchable>
  );
}

/**
 * The area to press is larger than the icon of 22 centred in it; the negative margin makes up for
 * the empty part on the left.
 */
const styles = StyleSheet.create({
  back: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center', marginLeft: -12 },
});

import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { text } from './theme';

type ErrorTextProps = { messageKey: string | null; values?: object };

/** What went wrong, once something has. */
export function ErrorText({ messageKey, values }: ErrorTextProps) {
  const { t } = useTranslation();
  if (!messageKey) return null;
  return (
    <Text role="alert" style={text.error}>
      {t(messageKey, { ...values })}
    </Text>
  );
}

/** The same between the fields of a form and its button, which doesn't move for it. */
export const FormError = (props: ErrorTextProps) => (
  <View style={styles.line}>
    <ErrorText {...props} />
  </View>
);

const styles = StyleSheet.create({ line: { minHeight: text.error.lineHeight, marginVertical: -6 } });

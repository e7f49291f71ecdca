import { type ReactNode, type Ref, useRef } from 'react';
import { type StyleProp, TextInput, type TextInputProps, View, type ViewStyle } from 'react-native';
import { platform } from '../device';
import { FocusView } from './FocusView';
import type { FocusViewProps } from './types';

type TextFieldProps = Omit<TextInputProps, 'style' | 'onFocus' | 'onBlur'> &
  Pick<FocusViewProps, 'ref' | 'hasTVPreferredFocus' | 'onHostHandle'> & {
    /** On a TV the focus may rest on the field before and after the editing. */
    onFocus?: () => void;
    onBlur?: () => void;
    style?: StyleProp<ViewStyle>;
    inputStyle?: TextInputProps['style'];
    /** Beside the text, like a magnifier. */
    children?: ReactNode;
  };

/**
 * On a TV the arrows pass over it until OK starts the editing; `autoFocus` starts it as the field shows.
 * On a phone a finger does.
 */
export const TextField = platform.isTV ? TvTextField : PhoneTextField;

function TvTextField({
  ref,
  style,
  inputStyle,
  hasTVPreferredFocus,
  onHostHandle,
  onFocus,
  onBlur,
  children,
  ...input
}: TextFieldProps) {
  const field = useRef<TextInput>(null);
  return (
    <FocusView
      ref={ref}
      hasTVPreferredFocus={hasTVPreferredFocus || input.autoFocus}
      onHostHandle={onHostHandle}
      onFocus={onFocus}
      onBlur={() => {
        field.current?.blur();
        onBlur?.();
      }}
      onPress={() => field.current?.focus()}
      style={style}
    >
      <TextInput ref={field} {...input} style={[styles.input, inputStyle]} tabIndex={-1} />
      {children}
    </FocusView>
  );
}

function PhoneTextField({ ref, style, inputStyle, children, ...input }: TextFieldProps) {
  return (
    <View style={style}>
      <TextInput ref={ref as Ref<TextInput>} {...input} style={[styles.input, inputStyle]} />
      {children}
    </View>
  );
}

/** The box around it shows the focus. */
const styles = { input: { outlineStyle: 'none' } as unknown as ViewStyle };

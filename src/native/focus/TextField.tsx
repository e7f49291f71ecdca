import { type ReactNode, useRef } from 'react';
import { type StyleProp, TextInput, type TextInputProps, type ViewStyle } from 'react-native';
import { FocusView } from './FocusView';
import type { FocusViewProps } from './types';

type TextFieldProps = Omit<TextInputProps, 'style'> &
  Pick<FocusViewProps, 'hasTVPreferredFocus' | 'onHostHandle' | 'onFocus' | 'onBlur'> & {
    style?: StyleProp<ViewStyle>;
    inputStyle?: TextInputProps['style'];
    /** Beside the text, like a clear button's icon. */
    children?: ReactNode;
  };

/** On a TV the arrows pass over it until OK starts the editing; a finger starts it at once. */
export function TextField({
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
      hasTVPreferredFocus={hasTVPreferredFocus}
      onHostHandle={onHostHandle}
      onFocus={onFocus}
      onBlur={() => {
        field.current?.blur();
        onBlur?.();
      }}
      onPress={() => field.current?.focus()}
      style={style}
    >
      <TextInput ref={field} {...input} style={inputStyle} tabIndex={-1} />
      {children}
    </FocusView>
  );
}

/*
 * Draws a box of fixed height around a multi-line `BaseTextField`, whose text the caller holds in
 * `value` and updates in `onChange`. The box shares its basic look with other inputs through
 * `useTextInputStyle`, and its border follows the focus.
 */
import type { Ref } from 'react';
import { type TextInput, type TextInputProps, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { BaseTextField } from './BaseTextField';
import { useFieldFocus } from './useFieldFocus';
import { useTextInputStyle } from './useTextInputStyle';

interface Props extends Pick<TextInputProps, 'placeholder' | 'maxLength'> {
  ref?: Ref<TextInput>;
  label: string;
  value: string;
  onChange: (text: string) => void;
}

/** A multi-line text field. */
export const TextArea = ({ label, onChange, ...input }: Props) => {
  const fieldStyle = useTextInputStyle();
  const style = useStyle(styles);
  const { accent, outline } = useTheme();
  // Needs no argument, unlike in `NumberInput`: the props offer no focus or blur callbacks that
  // would have to be passed on.
  const [isFocused, handlers] = useFieldFocus();
  return (
    <View style={[fieldStyle.container, style.box, { borderColor: isFocused ? accent : outline }]}>
      <BaseTextField
        {...input}
        {...handlers}
        aria-label={label}
        multiline
        onChangeText={onChange}
        style={[fieldStyle.textInput, style.text]}
      />
    </View>
  );
};

const styles = createStyles(() => ({
  box: { height: 144, alignItems: 'stretch' },
  text: { lineHeight: 22, paddingVertical: 12, textAlignVertical: 'top' },
}));

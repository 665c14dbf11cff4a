import type { Ref } from 'react';
import { type TextInput, type TextInputProps, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { FieldText } from './FieldText';
import { useFieldFocus } from './useFieldFocus';
import { useTextInputStyle } from './useTextInputStyle';

interface Props extends Pick<TextInputProps, 'placeholder' | 'maxLength'> {
  ref?: Ref<TextInput>;
  label: string;
  value: string;
  onChange: (text: string) => void;
}

/** For a few sentences. */
export const TextArea = ({ label, onChange, ...input }: Props) => {
  const own = useTextInputStyle();
  const style = useStyle(styles);
  const { accent, outline } = useTheme();
  const [isFocused, handlers] = useFieldFocus();
  return (
    <View style={[own.container, style.box, { borderColor: isFocused ? accent : outline }]}>
      <FieldText
        {...input}
        {...handlers}
        aria-label={label}
        multiline
        onChangeText={onChange}
        style={[own.textInput, style.text]}
      />
    </View>
  );
};

const styles = createStyles(() => ({
  box: { height: 144, alignItems: 'stretch' },
  text: { lineHeight: 22, paddingVertical: 12, textAlignVertical: 'top' },
}));

import type { Ref } from 'react';
import {
  type StyleProp,
  Text,
  type TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { FieldTags, type FieldTagsProps } from './FieldTags';
import { FieldText } from './FieldText';
import { useFieldFocus } from './useFieldFocus';
import { useTextInputStyle } from './useTextInputStyle';

export interface CustomInputProps extends Omit<TextInputProps, 'style' | 'onChangeText'>, FieldTagsProps {
  ref?: Ref<TextInput>;
  label?: string;
  labelStyle?: StyleProp<TextStyle>;
  onTextChanged?: (text: string) => void;
  borderColor?: string;
  /** What was typed can't be used. */
  'aria-invalid'?: boolean;
  /** Of the outline. */
  style?: StyleProp<ViewStyle>;
  theme?: Theme;
}

/** A text field with its name on the outline. Both turn red while the text is `aria-invalid`. */
export const CustomInput = (props: CustomInputProps) => {
  const { label, labelStyle, onTextChanged, borderColor, style, theme, ...rest } = props;
  const { tag, tagDisabled, tagWrapStyle, tagTextStyle, onSelectTagIndex, ...input } = rest;
  const own = useTextInputStyle();
  const current = useTheme();
  const { accent, error, inputBorderColor, secondarySub } = theme ?? current;
  const [isFocused, handlers] = useFieldFocus(input);
  const isInvalid = input['aria-invalid'] ?? false;
  const border = isInvalid ? error : (borderColor ?? (isFocused ? accent : inputBorderColor));
  return (
    <View style={[own.container, { borderColor: border }, style]}>
      <FieldText
        aria-label={label}
        placeholderTextColor={secondarySub}
        {...input}
        {...handlers}
        onChangeText={onTextChanged}
        style={own.textInput}
      />
      {tag?.length ? (
        <FieldTags {...{ tag, tagDisabled, tagWrapStyle, tagTextStyle, onSelectTagIndex }} />
      ) : null}
      {label !== undefined && label !== '' && (
        <View pointerEvents="none" style={own.labelContainer}>
          <Text
            aria-live="polite"
            numberOfLines={1}
            maxFontSizeMultiplier={1.2}
            style={[own.label, isInvalid && { color: error }, labelStyle]}
          >
            {label}
          </Text>
        </View>
      )}
    </View>
  );
};

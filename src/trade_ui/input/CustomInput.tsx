/*
 * Wraps a TextInput in an outlined box and lays the label over it. Colours and positions come from
 * useTextInputStyle, with the caller's border colour and style applied on top. Text goes straight
 * to onTextChanged; the field keeps no state of its own.
 */
import type { Ref } from 'react';
import {
  type StyleProp,
  Text,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import type { Theme } from '@/app/base/theme/theme';
import { useTextInputStyle } from './useTextInputStyle';

export interface CustomInputProps extends Omit<TextInputProps, 'style' | 'onChangeText'> {
  ref?: Ref<TextInput>;
  label?: string;
  labelStyle?: StyleProp<TextStyle>;
  onTextChanged?: (text: string) => void;
  /**
   * Overrides the outline of the shared style, but a borderColor inside style comes later and
   * wins.
   */
  borderColor?: string;
  /** Of the outline. */
  style?: StyleProp<ViewStyle>;
  /**
   * Used for the placeholder colour alone, and a placeholderTextColor among the other props
   * replaces it.
   */
  theme?: Theme;
}

/** A text field with its name on the outline. */
export const CustomInput = ({
  label,
  labelStyle,
  onTextChanged,
  borderColor,
  style,
  theme,
  ...input
}: CustomInputProps) => {
  const own = useTextInputStyle();
  return (
    <View style={[own.container, borderColor !== undefined && { borderColor }, style]}>
      <TextInput
        aria-label={label}
        placeholderTextColor={theme?.secondarySub}
        {...input}
        onChangeText={onTextChanged}
        style={own.textInput}
      />
      {label !== undefined && label !== '' && (
        <View pointerEvents="none" style={own.labelContainer}>
          <Text numberOfLines={1} style={[own.label, labelStyle]}>
            {label}
          </Text>
        </View>
      )}
    </View>
  );
};

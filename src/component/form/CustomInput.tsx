import type { ReactNode, Ref } from 'react';
import { type StyleProp, type TextInput, type TextInputProps, type TextStyle, View } from 'react-native';
import type { ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { BaseTextField } from './BaseTextField';
import { FieldButtons, type FieldButtonsProps } from './FieldButtons';
import { FloatingLabel } from './FloatingLabel';
import { useFieldFocus } from './useFieldFocus';
import { useTextInputStyle } from './useTextInputStyle';

export interface CustomInputProps extends Omit<TextInputProps, 'style' | 'onChangeText'>, FieldButtonsProps {
  ref?: Ref<TextInput>;
  label?: string;
  labelStyle?: StyleProp<TextStyle>;
  onTextChanged?: (text: string) => void;
  borderColor?: string;
  /** The text is invalid. */
  'aria-invalid'?: boolean;
  /** Error text. Replaces the label. */
  rejection?: string;
  /** Style of the outline. */
  style?: StyleProp<ViewStyle>;
  /** Defaults to the app's current theme. */
  theme?: Theme;
  /** Shown at the end of the field. */
  children?: ReactNode;
}

/**
 * A text field with its label on the outline. Both turn red if the text is invalid. `tag`: buttons that fill the field. In forms,
 * use `FormField` instead.
 */
export const CustomInput = (props: CustomInputProps) => {
  const { label = '', labelStyle, rejection, onTextChanged, borderColor, style, theme, ...rest } = props;
  const { tag, tagDisabled, tagWrapStyle, tagTextStyle, onSelectTagIndex, children, ...input } = rest;
  const defaultStyle = useTextInputStyle();
  const appTheme = useTheme();
  const { accent, error, outline, secondary } = theme ?? appTheme;
  const [isFocused, handlers] = useFieldFocus(input);
  const isInvalid = rejection !== undefined || (input['aria-invalid'] ?? false);
  const defaultBorder = isFocused ? accent : outline;
  const border = isInvalid ? error : (borderColor ?? defaultBorder);
  const labelText = rejection ?? label;
  return (
    <View style={[defaultStyle.container, { borderColor: border }, style]}>
      <BaseTextField
        aria-label={label}
        placeholderTextColor={secondary}
        {...input}
        {...handlers}
        aria-invalid={isInvalid}
        onChangeText={onTextChanged}
        style={defaultStyle.textInput}
      />
      {tag?.length ? (
        <FieldButtons {...{ tag, tagDisabled, tagWrapStyle, tagTextStyle, onSelectTagIndex }} />
      ) : null}
      {children}
      {labelText !== '' && (
        <FloatingLabel
          text={labelText}
          isRejection={rejection !== undefined}
          isRaised={isFocused || Boolean(input.value) || Boolean(input.placeholder)}
          restingTop={16}
          fontSizes={[11, 14]}
          style={[isInvalid && { color: error }, labelStyle]}
        />
      )}
    </View>
  );
};

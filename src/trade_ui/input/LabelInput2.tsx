/*
 * Draws a number field in a bordered box, with slots for views before and after it and a label
 * that floats. The parent owns the value and gets changes through onTextChanged, while focus is
 * kept here. Focus or a non-empty value raises the label, so '0' raises it too. A tintColor marks
 * trouble in three places at once: the border, the label and aria-invalid.
 */
import { type ReactNode, useState } from 'react';
import { type StyleProp, type TextInputProps, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { FloatingLabel } from './FloatingLabel';
import { NumberInput } from './NumberInput';

interface Props {
  value?: string;
  onTextChanged?: (text: string) => void;
  label: string;
  precision?: number;
  /** The colour of trouble, while there is some. */
  tintColor?: string;
  labelBG?: string;
  /**
   * Styles the label text and comes after the tint, so a colour set here hides the one for trouble
   * on the label.
   */
  labelContainer?: StyleProp<TextStyle>;
  numberStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  /**
   * Spread before the field's own props: it can replace the aria values, but value, precision, the
   * focus handlers and the styles set here win over it.
   */
  textInputProps?: TextInputProps;
  renderPrefixView?: () => ReactNode;
  renderSuffixView?: () => ReactNode;
}

/** The number field of forms, with room for a picture, a unit or a button at its ends. */
export const LabelInput2 = (props: Props) => {
  const { value, onTextChanged, label, precision, tintColor, labelBG, textInputProps } = props;
  const own = useStyle(styles);
  const theme = useTheme();
  const [isFocused, setFocused] = useState(false);
  // Trouble outranks focus: with a tintColor the border keeps that colour whether or not the field
  // is in use.
  const border = tintColor ?? (isFocused ? theme.accent : theme.inputBorderColor);
  return (
    <View style={[own.box, { borderColor: border }, props.style]}>
      {props.renderPrefixView?.()}
      <NumberInput
        aria-label={label}
        aria-invalid={tintColor !== undefined}
        {...textInputProps}
        value={value}
        precision={precision}
        onTextChanged={onTextChanged}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={own.input}
        inputStyle={[own.number, props.numberStyle]}
      />
      {props.renderSuffixView?.()}
      <FloatingLabel
        text={label}
        isRaised={isFocused || Boolean(value)}
        restingTop={15}
        fontSizes={[11, 14]}
        background={labelBG ?? theme.colorBackground}
        style={[tintColor !== undefined && { color: tintColor }, props.labelContainer]}
      />
    </View>
  );
};

const styles = createStyles(() => ({
  box: { height: 48, flexDirection: 'row', alignItems: 'center', borderWidth: 1, borderRadius: 8 },
  input: { flex: 1, height: '100%', borderWidth: 0 },
  number: { fontSize: 14 },
}));

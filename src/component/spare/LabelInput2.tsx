// Spare: not used by any page at present.

import type { ReactNode } from 'react';
import { type StyleProp, type TextInputProps, type TextStyle, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NumberInput } from '@/component/form/number/NumberInput';
import { useFieldFocus } from '@/component/form/useFieldFocus';
import type { Numeric } from '@/network/number/SafeDecimal';

interface Props {
  value?: string;
  onTextChanged?: (text: string) => void;
  label: string;
  precision?: number;
  /** Input that exceeds this value is ignored. */
  maxValue?: Numeric;
  /** The error color, while the value is invalid. */
  tintColor?: string;
  /** Background of the label. */
  labelBG?: string;
  /** Style of the label's text. */
  labelContainer?: StyleProp<TextStyle>;
  numberStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  textInputProps?: TextInputProps;
  renderPrefixView?: () => ReactNode;
  renderSuffixView?: () => ReactNode;
  /** Ignored: the field is always controlled. */
  underControl?: boolean;
  /** Ignored: the field detects by itself whether it is in a sheet. */
  isInBottomSheet?: boolean;
}

/** A number field for forms, with space for an icon, unit or button at either end. */
export const LabelInput2 = (props: Props) => {
  const { value, onTextChanged, label, precision, maxValue, tintColor, labelBG, textInputProps } = props;
  const ownStyle = useStyle(styles);
  const theme = useTheme();
  const [isFocused, handlers] = useFieldFocus(textInputProps);
  const border = tintColor ?? (isFocused ? theme.accent : theme.frame);
  return (
    <View style={[ownStyle.box, { borderColor: border }, props.style]}>
      {props.renderPrefixView?.()}
      <NumberInput
        aria-invalid={tintColor !== undefined}
        {...textInputProps}
        {...handlers}
        {...{ value, precision, maxValue, onTextChanged }}
        style={ownStyle.input}
        inputStyle={[ownStyle.number, props.numberStyle]}
        label={{
          text: label,
          restingTop: 16,
          fontSizes: [11, 14],
          background: labelBG,
          style: [tintColor !== undefined && { color: tintColor }, props.labelContainer],
        }}
      />
      {props.renderSuffixView?.()}
    </View>
  );
};

const styles = createStyles(() => ({
  box: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: corner.control,
  },
  input: { flex: 1, minWidth: 0, height: '100%', borderWidth: 0 },
  number: { fontSize: 16 },
}));

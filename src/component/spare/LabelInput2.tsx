import type { ReactNode } from 'react';
import { type StyleProp, type TextInputProps, type TextStyle, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NumberInput } from '@/component/form/number/NumberInput';
import { useFieldFocus } from '@/component/form/useFieldFocus';
import type { Numeric } from '@/network/number/SafeDecimal';

// Spare: a piece of the kit that no page shows today.

interface Props {
  value?: string;
  onTextChanged?: (text: string) => void;
  label: string;
  precision?: number;
  /** What would make the number larger is not taken. */
  maxValue?: Numeric;
  /** The colour of trouble, while there is some. */
  tintColor?: string;
  labelBG?: string;
  labelContainer?: StyleProp<TextStyle>;
  numberStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
  textInputProps?: TextInputProps;
  renderPrefixView?: () => ReactNode;
  renderSuffixView?: () => ReactNode;
  /** Forms say so where the value is theirs alone. It always is. */
  underControl?: boolean;
  /** Forms say so where a sheet holds them. The field finds out by itself. */
  isInBottomSheet?: boolean;
}

/** The number field of forms, with room for a picture, a unit or a button at its ends. */
export const LabelInput2 = (props: Props) => {
  const { value, onTextChanged, label, precision, maxValue, tintColor, labelBG, textInputProps } = props;
  const own = useStyle(styles);
  const theme = useTheme();
  const [isFocused, handlers] = useFieldFocus(textInputProps);
  const border = tintColor ?? (isFocused ? theme.accent : theme.frame);
  return (
    <View style={[own.box, { borderColor: border }, props.style]}>
      {props.renderPrefixView?.()}
      <NumberInput
        aria-invalid={tintColor !== undefined}
        {...textInputProps}
        {...handlers}
        {...{ value, precision, maxValue, onTextChanged }}
        style={own.input}
        inputStyle={[own.number, props.numberStyle]}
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

/*
 * Wraps a text field in a bordered box and reports each change only after parsing. Typed text goes
 * through `NumberInputParseValue` with the sign and precision options, and the result goes to
 * `onTextChanged`. The field shows what the caller passes back as `value`. Focus state from
 * `useFieldFocus` colours the border.
 */
import type { ReactNode, Ref } from 'react';
import {
  type StyleProp,
  Text,
  type TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';
import { FieldText } from './FieldText';
import { NumberInputParseValue } from './parseNumberInput';
import { useFieldFocus } from './useFieldFocus';

export interface NumberInputProps extends Omit<TextInputProps, 'style' | 'onChangeText'> {
  ref?: Ref<TextInput>;
  onTextChanged?: (text: string) => void;
  /** How many decimals may be typed. */
  precision?: number;
  /**
   * Either sign option also replaces the decimal pad with a keyboard that has punctuation, unless
   * the caller passes its own `keyboardType`.
   */
  allowMinus?: boolean;
  allowPlus?: boolean;
  rightText?: string;
  /**
   * Like `rightText`, left out only when undefined: an empty string still takes up its space.
   */
  suffix?: string;
  /**
   * Applied last to the box, so it can override the height of 35 or the border, as
   * `LabelledNumber` does. The text itself takes `inputStyle`.
   */
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
  children?: ReactNode;
}

/** A field in which only numbers can be typed, whatever the keyboard sends. */
export const NumberInput = (props: NumberInputProps) => {
  const { onTextChanged, precision, allowMinus, allowPlus, rightText, suffix, style, ...rest } = props;
  // What remains in `input` is spread before the focus handlers and `onChangeText`, so it can't
  // replace them.
  const { inputStyle, children, ...input } = rest;
  const own = useStyle(styles);
  const [isFocused, handlers] = useFieldFocus(input);
  return (
    <View style={[own.box, isFocused && own.focused, style]}>
      <FieldText
        keyboardType={allowMinus || allowPlus ? 'numbers-and-punctuation' : 'decimal-pad'}
        {...input}
        {...handlers}
        onChangeText={(text) =>
          onTextChanged?.(NumberInputParseValue(text, allowMinus, allowPlus, precision))
        }
        style={[own.input, inputStyle]}
      />
      {rightText !== undefined && <Text style={own.rightText}>{rightText}</Text>}
      {suffix !== undefined && (
        <View style={own.suffix}>
          <View style={own.separator} />
          <Text style={own.suffixText}>{suffix}</Text>
        </View>
      )}
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  box: {
    height: 35,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 5,
    borderColor: t.frame,
  },
  focused: { borderColor: t.accent },
  input: { fontSize: 12, fontVariant: ['tabular-nums'] },
  rightText: { marginStart: 8, fontSize: 12, fontWeight: Constants.bold, color: t.accent },
  suffix: { minWidth: 40, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end' },
  separator: { width: 1, height: 8, borderRadius: 1, marginEnd: 4, backgroundColor: t.frame },
  suffixText: { fontSize: 12, fontWeight: Constants.bold, color: t.secondary },
}));

// Spare: not used by any page at present.

import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FieldButtons, type FieldButtonsProps } from '@/component/form/FieldButtons';
import { NumberInput, type NumberInputProps } from '@/component/form/number/NumberInput';
import { TipButton } from '@/component/form/TipButton';
import { useFieldFocus } from '@/component/form/useFieldFocus';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * `restingSize` is the label's font size inside the empty field and `raisedSize` the smaller one
 * on the border. A new entry here also becomes a valid `size` prop, because that type is derived
 * from these keys.
 */
const sizes = {
  small: { containerHeight: 30, labelTop: 6, raisedSize: 11, restingSize: 12 },
  max: { containerHeight: 44, labelTop: 14, raisedSize: 12, restingSize: 13 },
  normal: { containerHeight: 35, labelTop: 8, raisedSize: 12, restingSize: 13 },
};

interface Props extends Omit<NumberInputProps, 'style' | 'suffix' | 'label'>, FieldButtonsProps {
  theme: Theme;
  label: string;
  /** The background behind the label where it overlaps the border. */
  labelBG?: string;
  size?: keyof typeof sizes;
  borderColor?: string;
  containerStyle?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  /** Explanation behind an icon. Hidden if the field has buttons (`tag`). */
  tip?: string;
  suffix?: string;
  prefix?: ReactNode;
  /** Hides the buttons that decrease and increase the number. True by default. */
  hideFixBar?: boolean;
}

/** Adds or subtracts one unit of the last decimal place. The result is never negative. */
const addStep = (value: string | undefined, precision: number, direction: 1 | -1): string => {
  // With a precision of 2 and a direction of -1, the step is 10^-2 * -1 = -0.01. A precision of 0
  // gives whole steps of 1.
  const step = new SafeDecimal(10).pow(-precision).times(direction);
  // `Number` only decides whether the text is usable: undefined, empty, zero and non-numeric text
  // all count from 0. The original text goes into the calculation, not the converted number.
  const next = new SafeDecimal(Number(value) ? (value ?? 0) : 0).plus(step);
  // "1.25" minus 0.01 gives "1.24", while "0.005" minus 0.01 would be negative and becomes "0".
  return SafeDecimal.max(next, 0).toFixed();
};

/** A number field whose label moves from the field to its border when focused. */
export const LabelInput = (props: Props) => {
  // The props are taken apart in three steps, so that `input` ends up with just what belongs to
  // `NumberInput`. A new prop of this component must be removed in one of them, or it is passed on
  // to the number field.
  const { theme, label, labelBG, size = 'normal', borderColor, containerStyle, labelStyle, ...rest } = props;
  const { tag, tagDisabled, tagWrapStyle, tagTextStyle, onSelectTagIndex, ...fields } = rest;
  const { tip, suffix, prefix, hideFixBar = true, ...input } = fields;
  const { value, precision = 0, onTextChanged } = input;
  // The theme is a prop here, so these colours only follow a theme change if the caller passes the
  // new theme.
  const style = styles(theme);
  const st = useStr();
  const [isFocused, handlers] = useFieldFocus(input);
  const { containerHeight, labelTop, raisedSize, restingSize } = sizes[size];
  // A `borderColor` of the caller wins over the focus colour, so the border then no longer shows
  // the focus.
  const border = borderColor ?? (isFocused ? theme.accent : theme.frame);
  const stepButton = (direction: 1 | -1, Icon: typeof Plus, name: string) => (
    <TouchableOpacity
      aria-label={name}
      hitSlop={8}
      style={style.fix}
      onPress={() => onTextChanged?.(addStep(value, precision, direction))}
    >
      <Icon size={14} color={theme.secondary} />
    </TouchableOpacity>
  );

  // The handlers are spread after `input` so that they replace its handlers of the same name. An
  // empty `tag` array counts as no buttons, and the explicit `null` keeps its length of 0 from
  // being rendered as a child.
  return (
    <View style={[style.box, { height: containerHeight, borderColor: border }, containerStyle]}>
      {!hideFixBar && stepButton(-1, Minus, st('input_less'))}
      {prefix !== undefined && <View style={style.prefix}>{prefix}</View>}
      <NumberInput
        {...input}
        {...handlers}
        style={style.input}
        inputStyle={[style.number, input.inputStyle]}
        label={{
          text: label,
          restingTop: labelTop - 1,
          fontSizes: [raisedSize, restingSize],
          background: labelBG,
          style: [{ color: theme.accentSub }, labelStyle],
        }}
      />
      {suffix !== undefined && <Text style={style.suffix}>{suffix}</Text>}
      {tag?.length ? (
        <FieldButtons {...{ tag, tagDisabled, tagWrapStyle, tagTextStyle, onSelectTagIndex }} />
      ) : null}
      {!tag?.length && tip !== undefined && <TipButton about={label} tip={tip} />}
      {!hideFixBar && stepButton(1, Plus, st('input_more'))}
    </View>
  );
};

/**
 * The outer box draws the border, so the number field inside has none. Its `minWidth` of 0 lets it
 * shrink beside the prefix, suffix and buttons.
 */
const styles = createStyles((t) => ({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    borderWidth: 1,
    borderRadius: 5,
  },
  input: { flex: 1, minWidth: 0, height: '100%', borderWidth: 0 },
  number: { fontSize: 13 },
  prefix: { width: 34, paddingEnd: 4 },
  suffix: { marginEnd: 11, fontSize: 13, color: t.secondary },
  fix: { paddingHorizontal: 8, height: '100%', justifyContent: 'center' },
}));

import { type ReactNode, type Ref, use } from 'react';
import {
  type StyleProp,
  Text,
  type TextInput,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { BaseTextField } from '@/component/form/BaseTextField';
import { FloatingLabel, type FloatingLabelProps } from '@/component/form/FloatingLabel';
import { FormFields } from '@/component/form/nextField';
import { useFieldFocus } from '@/component/form/useFieldFocus';
import { localNumber } from '@/network/number/localNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { Constants } from '@/platform/build/constants';
import { pressPrimaryAction } from '@/platform/page/primaryAction';
import { useNumberText } from './useNumberText';

export interface NumberInputProps extends Omit<TextInputProps, 'style' | 'onChangeText' | 'onChange'> {
  ref?: Ref<TextInput>;
  /** Receives digits with at most one point, whatever the user's format. Empty while the number is invalid. */
  onTextChanged?: (text: string) => void;
  /** Maximum number of decimals. */
  precision?: number;
  /** Input that exceeds this value is ignored. */
  maxValue?: Numeric;
  allowMinus?: boolean;
  allowPlus?: boolean;
  /** Label shown inside the empty field. */
  label?: Omit<FloatingLabelProps, 'isRaised'>;
  /** Shown next to the number, such as "%". */
  rightText?: string;
  /** Unit, separated from the number by a line. */
  suffix?: string;
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
  children?: ReactNode;
}

/** A field for numbers. Shows an error for ambiguous ones. For the fields of order forms, see `TradeInputV2`. */
export const NumberInput = (props: NumberInputProps) => {
  const { value, onTextChanged, precision, maxValue, allowMinus, allowPlus, label, ...rest } = props;
  const { rightText, suffix, style, inputStyle, children, ...input } = rest;
  const defaultStyle = useStyle(styles);
  const theme = useTheme();
  const st = useStr();
  const example = localNumber(precision === 0 ? '1234' : '1234.5', useLocale(), { isGrouped: false });
  const numberText = useNumberText({ value, onTextChanged, precision, maxValue, allowMinus, allowPlus });
  const [isFocused, handlers] = useFieldFocus({
    ...input,
    onBlur: (event) => {
      numberText.onLeave();
      input.onBlur?.(event);
    },
  });
  // Enter presses the main button of the page. In forms, it focuses the next field instead.
  const isOutsideForm = use(FormFields) === undefined;
  // While the user types, "60,0" is no error yet, as it can become 60,000.
  const canBecomeValid = isFocused && numberText.isIncomplete;
  const isInvalid = numberText.isInvalid && !canBecomeValid;
  return (
    <View
      style={[defaultStyle.box, isFocused && defaultStyle.focused, isInvalid && defaultStyle.invalid, style]}
    >
      <BaseTextField
        keyboardType={allowMinus || allowPlus ? 'numbers-and-punctuation' : 'decimal-pad'}
        aria-label={label?.text}
        {...(isOutsideForm && { onSubmitEditing: pressPrimaryAction })}
        {...input}
        {...handlers}
        {...(isInvalid && { 'aria-invalid': true })}
        value={numberText.text}
        onChange={numberText.onChange}
        onChangeText={numberText.onChangeText}
        style={[defaultStyle.input, inputStyle]}
      />
      {rightText !== undefined && <Text style={defaultStyle.rightText}>{rightText}</Text>}
      {suffix !== undefined && (
        <View style={defaultStyle.suffix}>
          <View style={defaultStyle.separator} />
          <Text style={defaultStyle.suffixText}>{suffix}</Text>
        </View>
      )}
      {children}
      {(label || isInvalid) && (
        <FloatingLabel
          restingTop={0}
          fontSizes={[11, 11]}
          background={theme.bg}
          {...label}
          text={isInvalid ? st('input_number_like', { example }) : (label?.text ?? '')}
          isRejection={isInvalid}
          isRaised={isFocused || numberText.text !== '' || Boolean(input.placeholder)}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  box: {
    minHeight: 35,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 5,
    borderColor: t.outline,
  },
  focused: { borderColor: t.accent },
  invalid: { borderColor: t.error },
  input: { fontSize: 12, fontVariant: ['tabular-nums'] },
  rightText: { marginStart: 8, fontSize: 12, fontWeight: Constants.bold, color: t.accent },
  suffix: { minWidth: 40, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end' },
  separator: { width: 1, height: 8, borderRadius: 1, marginEnd: 4, backgroundColor: t.frame },
  suffixText: { fontSize: 12, fontWeight: Constants.bold, color: t.secondary },
}));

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
import { FieldText } from '@/component/form/FieldText';
import { FloatingLabel, type FloatingLabelProps } from '@/component/form/FloatingLabel';
import { FormFields } from '@/component/form/nextField';
import { useFieldFocus } from '@/component/form/useFieldFocus';
import { localNumber } from '@/network/number/localNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { Constants } from '@/platform/build/constants';
import { goOn } from '@/platform/page/wayOn';
import { useTypedNumber } from './useTypedNumber';

export interface NumberInputProps extends Omit<TextInputProps, 'style' | 'onChangeText' | 'onChange'> {
  ref?: Ref<TextInput>;
  /** Gets digits with one point, whatever the signs of the user; nothing while the number is not clear. */
  onTextChanged?: (text: string) => void;
  /** How many decimals may be typed. */
  precision?: number;
  /** What would make the number larger is not taken. */
  maxValue?: Numeric;
  allowMinus?: boolean;
  allowPlus?: boolean;
  /** Rests in the field while it is empty. */
  label?: Omit<FloatingLabelProps, 'isRaised'>;
  rightText?: string;
  suffix?: string;
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
  children?: ReactNode;
}

/** A field in which only numbers can be typed, whatever the keyboard sends. It refuses those that are not clear. */
export const NumberInput = (props: NumberInputProps) => {
  const { value, onTextChanged, precision, maxValue, allowMinus, allowPlus, label, ...rest } = props;
  const { rightText, suffix, style, inputStyle, children, ...input } = rest;
  const own = useStyle(styles);
  const theme = useTheme();
  const st = useStr();
  const example = localNumber(precision === 0 ? '1234' : '1234.5', useLocale(), false);
  const typed = useTypedNumber({ value, onTextChanged, precision, maxValue, allowMinus, allowPlus });
  const [isFocused, handlers] = useFieldFocus({
    ...input,
    onBlur: (event) => {
      typed.onLeave();
      input.onBlur?.(event);
    },
  });
  // Those of a form lead on to the next one.
  const isAlone = use(FormFields) === undefined;
  const isRefused = typed.isUnclear && !(isFocused && typed.isUnfinished);
  return (
    <View style={[own.box, isFocused && own.focused, isRefused && own.refused, style]}>
      <FieldText
        keyboardType={allowMinus || allowPlus ? 'numbers-and-punctuation' : 'decimal-pad'}
        aria-label={label?.text}
        {...(isAlone && { onSubmitEditing: goOn })}
        {...input}
        {...handlers}
        {...(isRefused && { 'aria-invalid': true })}
        value={typed.text}
        onChange={typed.onChange}
        onChangeText={typed.onChangeText}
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
      {(label || isRefused) && (
        <FloatingLabel
          restingTop={0}
          fontSizes={[11, 11]}
          background={theme.bg}
          {...label}
          text={isRefused ? st('input_number_like', { example }) : (label?.text ?? '')}
          isRefusal={isRefused}
          isRaised={isFocused || typed.text !== '' || Boolean(input.placeholder)}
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
  refused: { borderColor: t.error },
  input: { fontSize: 12, fontVariant: ['tabular-nums'] },
  rightText: { marginStart: 8, fontSize: 12, fontWeight: Constants.bold, color: t.accent },
  suffix: { minWidth: 40, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end' },
  separator: { width: 1, height: 8, borderRadius: 1, marginEnd: 4, backgroundColor: t.frame },
  suffixText: { fontSize: 12, fontWeight: Constants.bold, color: t.secondary },
}));

import { type ReactNode, useRef } from 'react';
import { Text, type TextInput, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField } from '@/component/form/FormField';
import { isIncompleteNumber, readNumber } from '@/component/form/number/parseNumberInput';
import { useEffectOnce } from '@/component/hooks/timing';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';

interface Props {
  label: string;
  /** Text in the user's number format. */
  value: string;
  onChange: (text: string) => void;
  /** Name of the coin, or a button to choose it. */
  coin: ReactNode;
  /** Maximum amount as a decimal text; `undefined` or "NaN" while unknown. */
  maxAmount?: string;
  /**
   * Called by the button for the maximum, which then doesn't enter `maxAmount` itself. A transfer of the whole balance, for
   * example, stores this choice, and updates the amount whenever the balance changes.
   */
  onAll?: () => void;
  /** Error for the entered amount. Shown while typing, but for an incomplete number only after the user has left the field. */
  problem?: string;
  /** Error for an empty field, after the user has tried to submit the form. */
  missing?: string;
  hint?: string;
  hasAutoFocus?: boolean;
}

/** Amount of a coin, with a button for the maximum. */
export const AmountField = ({
  label,
  value,
  onChange,
  coin,
  maxAmount,
  onAll,
  problem,
  missing,
  hint,
  hasAutoFocus = false,
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const input = useRef<TextInput>(null);
  useEffectOnce(() => {
    if (hasAutoFocus) input.current?.focus();
  });
  /** The text isn't a clear number yet, but can become one: "60,0" on the way to "60,000". */
  const isUnfinished = parseTypedAmount(value) === undefined && isIncompleteNumber(value);
  const isMaxDisabled = !(Number(maxAmount) > 0);
  const immediateError = () => {
    if (value === '') return missing;
    return isUnfinished ? undefined : problem;
  };
  return (
    <FormField
      label={label}
      value={value}
      onChange={(typed) => onChange(readNumber(typed, { previousText: value }).text)}
      inputMode="decimal"
      ref={input}
      // Formats the number, like all number fields.
      onBlur={() => {
        const amount = readNumber(value).value;
        if (amount) onChange(localizedFieldText(amount));
      }}
      error={immediateError()}
      // `FormField` shows this one only after the user has left the field.
      problem={problem}
      hint={hint}
      button={
        <View style={style.end}>
          {typeof coin === 'string' ? <Text style={style.unit}>{coin}</Text> : coin}
          <TouchableOpacity
            disabled={isMaxDisabled}
            onPress={() => {
              if (onAll) onAll();
              else if (maxAmount !== undefined) onChange(localizedFieldText(maxAmount));
            }}
            style={style.all}
          >
            <Text style={[style.allText, isMaxDisabled && style.unit]}>{st('withdraw_amount_all')}</Text>
          </TouchableOpacity>
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  end: { flexDirection: 'row', alignItems: 'center' },
  unit: { ...font.body, color: t.secondary },
  all: { minHeight: 44, minWidth: 44, justifyContent: 'center', paddingHorizontal: 12 },
  allText: { ...font.body, fontWeight: '600', color: t.accent },
}));

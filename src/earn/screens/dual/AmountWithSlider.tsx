/*
 * Keeps a typed amount and a slider on one text value that the parent holds: typing goes straight
 * to onChange, while the slider turns its fraction of the maximum into localized text and sends it
 * the same way.
 */
import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { AmountField } from '@/wallet/views/AmountField';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';

interface Props extends ComponentProps<typeof AmountField> {
  /** Decimals of the coin. */
  decimals: number;
}

/** An amount, with a slider that selects a fraction of its maximum. */
export const AmountWithSlider = ({ decimals, ...field }: Props) => {
  const st = useStr();
  const { value, onChange, maxAmount } = field;
  const max = orNaN(maxAmount);
  // Rounding down keeps a fraction from exceeding the maximum: with 4 decimals, half of 1.2345 is
  // 0.61725 and becomes 0.6172, where rounding up would give 0.6173.
  const amountOf = (fraction: number) =>
    new SafeDecimal(max).times(fraction).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  // A maximum of NaN or zero disables the slider, as neither is above 0. Fraction 0 clears the
  // field instead of writing a zero, and toFixed writes plain digits where toString could give
  // 1e-8.
  return (
    <View style={{ gap: 8 }}>
      <AmountField {...field} />
      <FractionPicker
        label={st('word_available')}
        share={shareOfAmount(parseTypedAmount(value) ?? '', max, amountOf)}
        onChange={(fraction) => onChange(fraction ? localizedFieldText(amountOf(fraction).toFixed()) : '')}
        disabled={!(Number(max) > 0)}
      />
    </View>
  );
};

/*
 * Formats an amount as signed text, coloured by whether it is a gain or a loss. The value is
 * normalized first, and everything after that relies on it being a decimal, possibly `NaN`.
 */
import { useNum } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { readableGain } from '@/bot/detail/records/readableMoney';
import { CurrencyText } from '@/component/text/CurrencyText';
import { type Numeric, orNaN } from '@/network/number/SafeDecimal';
import { soundSum } from '@/network/number/soundSum';

interface Props {
  amount?: Numeric;
  coin: string;
  /** Overrides the decimals that are usual for the coin. */
  precision?: number;
}

/** Signed profit or loss; "--" if `NaN`. */
export const Gain = ({ amount, coin, precision }: Props) => {
  const num = useNum();
  const theme = useTheme();
  // A missing amount becomes `NaN`, so it reads "--" and can't be mistaken for a profit of 0.
  const value = soundSum(orNaN(amount));
  if (value.isNaN()) return <CurrencyText text="--" />;
  // Zero would get a tone here too, but the style below leaves it out: -3 has the colour of a
  // decrease, 0 the default colour.
  const tone = value.isNegative() ? theme.decrease : theme.increase;
  return (
    <CurrencyText
      text={
        precision === undefined
          ? readableGain(num, value, coin)
          : num(value, { sign: 'always', precision, of: coin })
      }
      currency={coin}
      textStyle={!value.isZero() && { color: tone }}
    />
  );
};

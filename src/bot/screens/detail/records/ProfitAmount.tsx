/*
 * Formats a profit or loss with its sign and colours it by direction, for the rows and headers of
 * the record lists.
 */
import { useNum } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { readableProfit } from '@/bot/detail/records/readableAmounts';
import { CurrencyText } from '@/component/text/CurrencyText';
import { coinName } from '@/market/pair/coinName';
import { roundedSum } from '@/network/number/roundedSum';
import { type Numeric, orNaN } from '@/network/number/SafeDecimal';

interface Props {
  amount?: Numeric;
  coin: string;
  /** Overrides the decimals that are usual for the coin. */
  precision?: number;
}

/** Signed profit or loss; "--" if `amount` is undefined or `NaN`. */
export const ProfitAmount = ({ amount, coin, precision }: Props) => {
  const num = useNum();
  const theme = useTheme();
  // The checks for `NaN`, sign and zero all use the rounded value that is also displayed, so
  // colour and text can't disagree.
  const value = roundedSum(orNaN(amount));
  if (value.isNaN()) return <CurrencyText text="--" />;
  // Zero also gets a tone here, but `textStyle` leaves it out, so zero keeps the usual text
  // colour.
  const tone = value.isNegative() ? theme.decrease : theme.increase;
  return (
    <CurrencyText
      text={
        precision === undefined
          ? readableProfit(num, value, coin)
          : num(value, { sign: 'always', precision, of: coin })
      }
      currency={coinName(coin)}
      textStyle={!value.isZero() && { color: tone }}
    />
  );
};

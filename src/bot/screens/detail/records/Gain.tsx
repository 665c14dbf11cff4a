import { CurrencyText } from '@/component/text/CurrencyText';
import { useNum } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  amount?: Numeric;
  coin: string;
  precision?: number;
}

/** A profit, or a loss. One that isn't known yet is "--". */
export const Gain = ({ amount, coin, precision = 8 }: Props) => {
  const num = useNum();
  const theme = useTheme();
  if (amount === undefined) return <CurrencyText text="--" />;
  const value = new SafeDecimal(amount);
  const tone = value.isNegative() ? theme.decrease : theme.increase;
  return (
    <CurrencyText
      text={num(value, { precision, sign: 'always' })}
      currency={coin}
      textStyle={!value.isZero() && { color: tone }}
    />
  );
};

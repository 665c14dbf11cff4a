import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getDisplayCurrency } from '@/futures/account/hiddenDemoMode';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { gainFormat } from '@/network/number/moneyFormat';
import type { SafeDecimal } from '@/network/number/SafeDecimal';

/** Returns a function that formats the profit of closing; its result is undefined while the profit is unknown. */
export const useCloseProfitText = () => {
  const num = useNum();
  return (result: SafeDecimal | undefined, coin: string): string | undefined =>
    result && !result.isNaN()
      ? `${num(result, gainFormat(result, getFuturesCoinPrecision(coin)))} ${getDisplayCurrency(coin)}`
      : undefined;
};

interface Props {
  /** Profit already realized by closing parts, per coin. Sums that are 0, undefined or `NaN` are left out. */
  sums: readonly { coin: string; sum?: SafeDecimal }[];
}

/** Shows profit that was realized earlier: it is part of the position's history, but not of the current close. */
export const RealizedProfitNote = ({ sums }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const resultText = useCloseProfitText();
  const amounts = sums.flatMap(({ coin, sum }) => (sum?.isZero() ? [] : (resultText(sum, coin) ?? [])));
  if (!amounts.length) return null;
  return <Text style={style.note}>{st('close_booked_earlier', { amount: amounts.join(', ') })}</Text>;
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary, textAlign: 'right', fontVariant: ['tabular-nums'] },
}));

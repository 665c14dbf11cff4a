import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getDisplayCurrency } from '@/futures/account/hiddenDemoMode';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { gainFormat } from '@/network/number/moneyFormat';
import type { SafeDecimal } from '@/network/number/SafeDecimal';

/** What closing has brought, in words; nothing while that isn't known. */
export const useResultText = () => {
  const num = useNum();
  return (result: SafeDecimal | undefined, coin: string): string | undefined =>
    result && !result.isNaN()
      ? `${num(result, gainFormat(result, getFuturesCoinPrecision(coin)))} ${getDisplayCurrency(coin)}`
      : undefined;
};

interface Props {
  /** By coin: what parts have brought that were closed before. */
  sums: readonly { coin: string; sum?: SafeDecimal }[];
}

/** No part of what closing brings now, but of what the history of the position will say. */
export const BookedEarlier = ({ sums }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const resultText = useResultText();
  const amounts = sums.flatMap(({ coin, sum }) => (sum?.isZero() ? [] : (resultText(sum, coin) ?? [])));
  if (!amounts.length) return null;
  return <Text style={style.note}>{st('close_booked_earlier', { amount: amounts.join(', ') })}</Text>;
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary, textAlign: 'right', fontVariant: ['tabular-nums'] },
}));

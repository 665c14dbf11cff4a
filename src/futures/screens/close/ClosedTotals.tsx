import { useTranslators } from '@/base/texts/numbers';
import { ParamsList } from '@/component/list/ParamsList';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { getDisplayCurrency } from '../../account/hiddenDemoMode';
import { useKnownFeeRates } from '../../pair/feeRates';

/** A position that is about to be closed at the market. */
export interface ClosedPosition {
  symbol: string;
  value?: Numeric;
  /** Before the fee. */
  gain?: Numeric;
  /** What the user keeps of a gain, where others have a part in it. */
  keptOf?: (gain: SafeDecimal) => SafeDecimal;
}

const coinOf = ({ symbol }: ClosedPosition) => symbol.split('/')[1] ?? '';

/** What positions add up to, each coin by itself; nothing where that of one isn't known. */
const sumsOf = (
  positions: readonly ClosedPosition[],
  figureOf: (one: ClosedPosition) => Numeric | undefined,
) =>
  [...new Set(positions.map(coinOf))].map((coin) => {
    const figures = positions.filter((one) => coinOf(one) === coin).map(figureOf);
    const sum = figures.reduce(
      (total: SafeDecimal | undefined, figure) => (figure === undefined ? undefined : total?.plus(figure)),
      new SafeDecimal(0),
    );
    return { coin, sum };
  });

/** What positions are worth together, what closing them costs, and what it leaves of their gains. */
export const ClosedTotals = ({ positions }: { positions: readonly ClosedPosition[] }) => {
  const { $st, $num } = useTranslators();
  const rates = useKnownFeeRates(positions.map(({ symbol }) => symbol));
  const textOf = (
    figureOf: Parameters<typeof sumsOf>[1],
    format: { sign?: 'always'; rounding: 'floor' | 'ceil' },
  ) =>
    sumsOf(positions, figureOf)
      .map(({ coin, sum }) => {
        const precision = getFuturesCoinPrecision(coin);
        return `${sum ? $num(sum, { precision, ...format }) : '--'} ${getDisplayCurrency(coin)}`;
      })
      .join('\n');
  const feeOf = ({ symbol, value }: ClosedPosition) => {
    const rate = rates?.get(symbol)?.taker;
    return value === undefined || rate === undefined ? undefined : new SafeDecimal(value).abs().times(rate);
  };
  const keptAfterFee = (position: ClosedPosition) => {
    const { gain, keptOf = (whole) => whole } = position;
    const fee = feeOf(position);
    return gain === undefined || fee === undefined ? undefined : keptOf(new SafeDecimal(gain).minus(fee));
  };
  return (
    <ParamsList
      data={[
        { title: $st('position_value_title'), value: textOf(({ value }) => value, { rounding: 'floor' }) },
        { title: $st('futures_fee_estimate'), value: textOf(feeOf, { rounding: 'ceil' }) },
        {
          title: $st('close_pnl_after_fee'),
          value: textOf(keptAfterFee, { rounding: 'floor', sign: 'always' }),
        },
      ]}
    />
  );
};

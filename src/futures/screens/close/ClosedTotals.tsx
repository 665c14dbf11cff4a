/*
 * Adds up what closing several positions at the current market price would come to. Small
 * functions work out one figure for one position and return undefined while its price or fee rate
 * is missing. `sumsOf` adds such a figure up per quote coin, and `textOf` turns the sums into text
 * with one line per coin.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ParamsList } from '@/component/row/ParamsList';
import { getDisplayCurrency } from '@/futures/account/hiddenDemoMode';
import type { ClosedAmount, CloseResult } from '@/futures/close/closeResult';
import { useKnownFeeRates } from '@/futures/pair/feeRates';
import { marginFormat } from '@/market/pair/marginFormat';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { RealizedProfitNote } from './RealizedProfitNote';

/** A position that is about to be closed at the market price. */
export interface PositionToClose {
  /**
   * Base and quote joined by a slash; the grouping by coin and the ticker request both split it
   * there.
   */
  symbol: string;
  /** Direction of the displayed pair; undefined if unknown. */
  isLong?: boolean;
  /** Unsigned. */
  quantity: Numeric;
  /** Profit if the position is closed at a price. */
  resultOf: (closing: ClosedAmount) => CloseResult;
}

const coinOf = ({ symbol }: PositionToClose) => symbol.split('/')[1] ?? '';

/** Sums per coin; undefined for a coin if one of its values is unknown. */
const sumsOf = (
  positions: readonly PositionToClose[],
  figureOf: (one: PositionToClose) => Numeric | undefined,
) =>
  [...new Set(positions.map(coinOf))].map((coin) => {
    // A Set keeps the order of insertion, so coins appear in the order of their first position,
    // and the lines of all figures match.
    const values = positions.filter((position) => coinOf(position) === coin).map(figureOf);
    // Once undefined, the total stays so: 5, unknown, 3 gives undefined and not 8, which would
    // pass for a complete sum.
    const sum = values.reduce(
      (total: SafeDecimal | undefined, value) => (value === undefined ? undefined : total?.plus(value)),
      new SafeDecimal(0),
    );
    return { coin, sum };
  });

/** Total value, closing fees and profit of the positions at current prices. */
export const ClosedTotals = ({ positions }: { positions: readonly PositionToClose[] }) => {
  const st = useStr();
  const num = useNum();
  const rates = useKnownFeeRates(positions.map(({ symbol }) => symbol));
  const pairs = positions.map(({ symbol }) => {
    const [base = '', quote = ''] = symbol.split('/');
    return { base, quote };
  });
  const tickers = useTickerBatch({ symbols: pairs, interval: 1000 });
  // Fees are rounded up, value and profit down, so rounding doesn't make the close look better
  // than calculated.
  const textOf = (
    figureOf: Parameters<typeof sumsOf>[1],
    format: { sign?: 'always'; rounding: 'floor' | 'ceil' },
  ) =>
    sumsOf(positions, figureOf)
      .map(({ coin, sum }) => `${num(sum, { ...marginFormat(coin), ...format })} ${getDisplayCurrency(coin)}`)
      .join('\n');
  // A price of 0 counts as unknown too, so the position isn't valued at nothing.
  const priceOf = (symbol: string) => tickers?.get(symbol)?.latest || undefined;
  const valueOf = ({ symbol, quantity }: PositionToClose) => {
    const price = priceOf(symbol);
    return price === undefined ? undefined : new SafeDecimal(quantity).times(price);
  };
  // Value times taker rate: 2 coins at 100 with a rate of 0.0005 cost 0.1. A rate of 0 is valid
  // and gives a fee of 0.
  const feeOf = (position: PositionToClose) => {
    const rate = rates?.get(position.symbol)?.taker;
    return rate === undefined ? undefined : valueOf(position)?.times(rate);
  };
  // Needs both price and rates. The profit row and the note on earlier profit read different
  // fields of this same result.
  const closeResultOf = ({ symbol, quantity, resultOf }: PositionToClose) => {
    const price = priceOf(symbol);
    const feeRates = rates?.get(symbol);
    if (price === undefined || !feeRates) return undefined;
    return resultOf({ quantity, price, rates: feeRates, feeType: 'taker' });
  };
  /** Undefined if the positions have different directions, or unknown ones. */
  const directionText = () => {
    // The Set leaves one entry if all directions agree. Long and short together leave a second one
    // in `others`, and an empty list leaves `isLong` undefined.
    const [isLong, ...others] = new Set(positions.map((position) => position.isLong));
    if (isLong === undefined || others.length) return undefined;
    return st(isLong ? 'tag_position_long' : 'tag_position_short');
  };
  return (
    <>
      <ParamsList
        omitEmpty
        data={[
          { title: st('reverse_direction'), value: directionText() },
          { title: st('position_value_title'), value: textOf(valueOf, { rounding: 'floor' }) },
          { title: st('futures_fee_estimate'), value: textOf(feeOf, { rounding: 'ceil' }) },
          {
            title: st('close_pnl_after_fees'),
            value: textOf((position) => closeResultOf(position)?.result, {
              rounding: 'floor',
              sign: 'always',
            }),
          },
        ]}
      />
      <RealizedProfitNote sums={sumsOf(positions, (position) => closeResultOf(position)?.earlierProfit)} />
    </>
  );
};

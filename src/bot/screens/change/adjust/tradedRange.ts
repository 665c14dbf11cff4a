import { currentRangeOf } from '@/bot/change/adjust/adjustFuturesGrid';
import type { Range } from '@/bot/change/adjust/rangeOptions';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const textOf = (price?: string | number) => (price ? new SafeDecimal(price).toFixed() : '');

/** Current range in displayed prices. */
export const displayedRangeOf = ({
  lowForUI,
  highForUI,
  number,
}: FuturesGridFormProps['grid']): TypedRange => ({
  bottom: textOf(lowForUI),
  top: textOf(highForUI),
  row: textOf(number),
});

/**
 * Converts the range in the form, which has displayed prices, into traded prices. Coin-margined grids trade at 1 ÷ the displayed
 * price, so the highest displayed price is their lowest traded one. Limits that the user hasn't changed aren't converted, as
 * rounding could change them.
 */
export const toTradedRange = (
  typed: TypedRange,
  { order, grid, symbol }: Pick<FuturesGridFormProps, 'order' | 'grid' | 'symbol'>,
): Range | undefined => {
  const { mode } = grid;
  const currentDisplayed = displayedRangeOf(grid);
  const currentTraded = currentRangeOf(order);
  const toTradedPrice = (price: string) => parseInputPriceToReal(price, tradedDecimals(symbol), mode);
  const isInverted = mode === GridFuturesMode.coin_m;
  const [currentLow, currentHigh] = isInverted
    ? [currentTraded.top, currentTraded.bottom]
    : [currentTraded.bottom, currentTraded.top];
  const low = typed.bottom === currentDisplayed.bottom ? currentLow : toTradedPrice(typed.bottom);
  const high = typed.top === currentDisplayed.top ? currentHigh : toTradedPrice(typed.top);
  const { row } = typed;
  if (!low || !high || !Number(row)) return undefined;
  return isInverted ? { bottom: high, top: low, row } : { bottom: low, top: high, row };
};

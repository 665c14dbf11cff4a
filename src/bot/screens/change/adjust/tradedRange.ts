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
  const tradedPriceFor = (displayedLimit: 'bottom' | 'top', currentTradedPrice: string | undefined) =>
    typed[displayedLimit] === currentDisplayed[displayedLimit]
      ? currentTradedPrice
      : parseInputPriceToReal(typed[displayedLimit], tradedDecimals(symbol), mode);
  const isInverted = mode === GridFuturesMode.coin_m;
  const bottom = tradedPriceFor(isInverted ? 'top' : 'bottom', currentTraded.bottom);
  const top = tradedPriceFor(isInverted ? 'bottom' : 'top', currentTraded.top);
  const { row } = typed;
  if (!bottom || !top || !Number(row)) return undefined;
  return { bottom, top, row };
};

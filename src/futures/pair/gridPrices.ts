import { getPriceInterverArr } from '@/base/trade/gridLines';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Neighbouring prices have the same difference, or the same ratio. */
export type PriceSteps = 'arithmetic' | 'geometric';

const isMissing = (value?: Numeric) => new SafeDecimal(value ?? 0).isZero();

/** Text ids of the missing fields of a price range. "gird" is a misspelling of the id. */
const checkRequiredParamsEmpty = (high?: Numeric, low?: Numeric, count?: Numeric) => {
  const missing = [isMissing(low) && 'grid_order_low', isMissing(high) && 'grid_order_high'] as const;
  return [...missing, isMissing(count) && ('gird_row_count' as const)].filter((id) => id !== false);
};

export const GridUtils = { checkRequiredParamsEmpty, getPriceInterverArr };

/** Rounds to the pair's price decimals. Prices of coin-margined pairs are displayed inverted and need more digits. */
export const roundToPriceDecimals = (price: SafeDecimal, symbol: ExchangeSymbol): SafeDecimal =>
  SymbolUtils.isFuturesCMSymbol(symbol)
    ? price.toSignificantDigits(12)
    : price.toDecimalPlaces(symbol.precision, SafeDecimal.ROUND_HALF_UP);

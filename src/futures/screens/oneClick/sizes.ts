import { parseDisplayQtyToReal, parseQtyToDisplay } from '@/futures/oneClick/coinMarginedDisplay';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';

/** Quantities of a position as the user knows them, and back: coin-margined pairs trade dollars, and users think of the coin. */
export const sizesOf = (order: OneClickPosition, { amount }: Pick<ExchangeSymbol, 'amount'>) => {
  // Without it, a quantity is still a quantity.
  const { quote, symbolMode: mode, active_position_avg_price: avgPrice = 'NaN' } = order;
  return {
    toShown: (qty?: string) =>
      parseQtyToDisplay({ qty, avgPrice, mode, precision: getFuturesCoinPrecision(quote) }),
    toTraded: (qtyUi: string) => parseDisplayQtyToReal({ qtyUi, avgPrice, mode, precision: amount }),
  };
};

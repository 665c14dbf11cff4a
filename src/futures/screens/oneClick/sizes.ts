import { parseDisplayQtyToReal, parseQtyToDisplay } from '@/futures/oneClick/coinMarginedDisplay';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';

/** Converts quantities between display and trading: coin-margined pairs trade dollars, but are displayed in the coin. */
export const sizesOf = (order: OneClickOrder, { amount }: Pick<ExchangeSymbol, 'amount'>) => {
  // Without a price, the conversions return "0" for all pairs. With "NaN", only quantities of coin-margined pairs are unknown.
  const { quote, symbolMode: mode, active_position_avg_price: avgPrice = 'NaN' } = order;
  return {
    toDisplayed: (qty?: string) =>
      parseQtyToDisplay({ qty, avgPrice, mode, precision: getFuturesCoinPrecision(quote) }),
    toTraded: (qtyUi: string) => parseDisplayQtyToReal({ qtyUi, avgPrice, mode, precision: amount }),
  };
};

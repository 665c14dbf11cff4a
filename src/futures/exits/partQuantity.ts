import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { SimpleFuturesOrder } from '../oneClick/oneClickOrder';
import { heldBy } from '../oneClick/SimpleFuturesUtils';

// How much of a one-click position is closed. Coin-margined pairs are traded in dollars, and users think of the coin.

/** The price of a dollar, where quantities are turned over. */
const turnedAt = ({ symbolMode, active_position_avg_price: price }: SimpleFuturesOrder) =>
  symbolMode === GridFuturesMode.coin_m && Number(price) > 0 ? price : undefined;

/** The nearest quantity that can be traded. */
export const tradedQuantityOf = (order: SimpleFuturesOrder, shown: string): string => {
  const price = turnedAt(order);
  if (!price) return shown;
  const decimals =
    SymbolDataProvider.getSymbol(order.base, order.quote)?.amount ?? heldBy(order).decimalPlaces();
  return new SafeDecimal(shown).div(price).toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP).toFixed();
};

const mostDecimals = 8;

/** The shortest number of coins that means as much: what was typed is shown again. */
export const shownQuantityOf = (order: SimpleFuturesOrder, traded: string): string => {
  const price = turnedAt(order);
  if (!price) return traded;
  const exact = new SafeDecimal(traded).times(price);
  for (let decimals = 0; decimals < mostDecimals; decimals += 1) {
    const shown = exact.toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP).toFixed();
    if (Number(tradedQuantityOf(order, shown)) === Number(traded)) return shown;
  }
  return exact.toDecimalPlaces(mostDecimals).toFixed();
};

import {
  getHistoryPositionAVGPrice as averageEntryPriceOf,
  openQuantityOf,
} from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  parseInputPriceToReal,
  parseRealPriceToDisplay,
  tradedDecimals,
} from '@/market/coinMargined/inputPrice';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { maxDecimals } from '@/network/number/maxDecimals';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Exit, type Exits, isSetOrUnclear } from './exit';
import { exitUnits } from './exitUnits';

// Converts exits (take-profit and stop-loss) of one-click positions between traded and displayed values. They differ for
// coin-margined pairs: users see bitcoin at 50,000 dollars, but the exchange trades dollars at 1 ÷ 50,000 ("USDT.PERP/BTC").

/** Traded price (1 ÷ the price of the coin) for converting quantities of coin-margined pairs. Undefined for other pairs. */
const conversionPriceOf = (order: OneClickOrder) => {
  if (order.symbolMode !== GridFuturesMode.coin_m) return undefined;
  const prices = [
    order.active_position_avg_price,
    // For ended positions. If the server omits the price, it is calculated.
    order.history_position_avg_price,
    averageEntryPriceOf(order),
  ];
  return prices.find((price) => Number(price) > 0);
};

/** Converts a displayed quantity, rounded to one that can be traded. */
const tradedQuantityOf = (order: OneClickOrder, displayed: string): string => {
  const price = conversionPriceOf(order);
  if (!price) return displayed;
  const decimals =
    SymbolDataProvider.getSymbol(order.base, order.quote)?.amount ?? openQuantityOf(order).decimalPlaces();
  return new SafeDecimal(displayed).div(price).toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP).toFixed();
};

/** Shortest quantity that converts back to the traded one, so that users see what they entered. */
export const displayedQuantityOf = (order: OneClickOrder, traded: string): string => {
  const price = conversionPriceOf(order);
  if (!price) return traded;
  const exact = new SafeDecimal(traded).times(price);
  for (let decimals = 0; decimals < maxDecimals; decimals += 1) {
    const displayed = exact.toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP).toFixed();
    if (Number(tradedQuantityOf(order, displayed)) === Number(traded)) return displayed;
  }
  return exact.toDecimalPlaces(maxDecimals).toFixed();
};

/**
 * Converts an exit from the displayed prices and quantities to the service's. This is the inverse of `toDisplayedExit`, except for
 * the profit of a part: forms replace it by a price before, with `convertPartAmountToPrice`.
 */
export const toTradedExit = (order: OneClickOrder, exit: Exit): Exit => {
  const { base, quote, symbolMode } = order;
  const { by, value, quantity } = exit;
  const traded = { ...exit };
  if (exitUnits[by].isPrice && symbolMode === GridFuturesMode.coin_m) {
    const decimals = tradedDecimals(SymbolDataProvider.getSymbol(base, quote));
    traded.value = parseInputPriceToReal(value, decimals, symbolMode) ?? '';
  }
  if (quantity) traded.quantity = tradedQuantityOf(order, quantity);
  return traded;
};

/**
 * The service stores an amount as the profit of the whole position, also if the exit only closes a part. Returns the profit of this
 * part.
 */
const profitOfPart = (order: OneClickOrder, wholeProfit: string, quantity: string): string => {
  const openQuantity = openQuantityOf(order).abs();
  if (openQuantity.isZero()) return wholeProfit;
  return new SafeDecimal(wholeProfit)
    .times(quantity)
    .div(openQuantity)
    .toDecimalPlaces(getFuturesCoinPrecision(order.quote), SafeDecimal.ROUND_HALF_UP)
    .toFixed();
};

/** Converts an exit from the service's prices, profits and quantities to the displayed ones. */
export const toDisplayedExit = (order: OneClickOrder, exit: Exit): Exit => {
  const { symbolForUI, symbolMode } = order;
  const { by, value, quantity } = exit;
  const displayed = { ...exit };
  if (exitUnits[by].isPrice && symbolMode === GridFuturesMode.coin_m)
    displayed.value = parseRealPriceToDisplay(value, symbolForUI.precision ?? 2, symbolMode) ?? '';
  if (exitUnits[by].isMoney && quantity) displayed.value = profitOfPart(order, value, quantity);
  if (quantity) displayed.quantity = displayedQuantityOf(order, quantity);
  return displayed;
};

/** The displayed exit. `hasBegun`: it is a trailing one, and already follows the price. */
const exitWithState = (order: OneClickOrder, exit: Exit): Exit => ({
  ...toDisplayedExit(order, exit),
  hasBegun: exitUnits[exit.by].isTrailing && order.is_triggered_trailing,
});

/**
 * Take-profit and stop-loss of the whole position. Both are saved together, so neither can be changed if one has unknown values
 * (`isUnclear`): then the result is undefined.
 */
export const wholeExitsOf = (order: OneClickOrder): Exits | undefined => {
  if (!order.exits || order.exits.some(({ isUnclear }) => isUnclear)) return undefined;
  const [tp, sl] = order.exits;
  return [exitWithState(order, tp), exitWithState(order, sl)];
};

/** Exits that close a part of the position. They lack `hasBegun`, which the service only reports for the whole position. */
export const partExitsOf = (order: OneClickOrder): Exit[] =>
  (order.partExits ?? []).map((exit) => toDisplayedExit(order, exit));

/** All exits that are set. Those of the whole position are missing if one of them is unknown: see `wholeExitsOf`. */
export const exitsOf = (order: OneClickOrder): Exit[] =>
  [...(wholeExitsOf(order) ?? []), ...partExitsOf(order)].filter(isSetOrUnclear);

import { parseQtyToDisplay } from '@/futures/oneClick/coinMarginedDisplay';
import { isWaitingOpenOrder, isHistoryOrder } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { SharedOrder } from '@/futures/share/orderPoster';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Describes a one-click position as an order, for the poster with which the user shares it. `symbol` is the displayed pair.
 * Undefined if the position has ended or has no price.
 */
export const sharedOrderOf = (
  order: OneClickOrder,
  symbol: SharedOrder['symbol'] & Pick<ExchangeSymbol, 'amount' | 'precision'>,
): SharedOrder | undefined => {
  const { symbolMode: marginMode, sideForUI: side, quote, quote_invest, leverage } = order;
  const { amount: quantityDecimals, precision: priceDecimals } = symbol;
  const isCoinMargined = marginMode === GridFuturesMode.coin_m;
  const isWaiting = isWaitingOpenOrder(order);
  const price = new SafeDecimal(orNaN(isWaiting ? order.priceForUI : order.active_position_avg_price_for_ui));
  if (isHistoryOrder(order) || !price.greaterThan(0)) return undefined;
  // In the coin of the margin, such as 600 USDT. Coin-margined positions in BTC/USDT have their margin in BTC, so this value is
  // already the displayed quantity.
  const value = new SafeDecimal(orNaN(quote_invest)).times(orNaN(leverage));
  const orderedQuantity = isCoinMargined ? value : value.div(price);
  const openQuantity = parseQtyToDisplay({
    qty: order.position_qty,
    avgPrice: order.active_position_avg_price,
    mode: marginMode,
    precision: getFuturesCoinPrecision(quote),
  });
  const exactQuantity = isWaiting ? orderedQuantity : new SafeDecimal(openQuantity).abs();
  const quantity = exactQuantity.toDecimalPlaces(quantityDecimals, SafeDecimal.ROUND_DOWN);
  if (!quantity.greaterThan(0)) return undefined;
  const priceText = price.toFixed(priceDecimals);
  const isTriggerOrder = isWaiting && order.mode === 'Trigger';
  return {
    symbol,
    side,
    amount: quantity.toFixed(),
    isCoinMargined,
    ...(isTriggerOrder ? { triggerPrice: priceText } : { price: priceText }),
  };
};

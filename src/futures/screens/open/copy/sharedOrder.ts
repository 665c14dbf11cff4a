import { parseQtyToDisplay } from '@/futures/oneClick/coinMarginedDisplay';
import { isWaitingOpenOrder, isHistoryOrder } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import type { SharedOrder } from '@/futures/share/orderPoster';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** Converts a position to an order that others can copy, in the displayed pair. Undefined if it has ended or has no price. */
export const sharedOrderOf = (
  order: OneClickOrder,
  symbol: SharedOrder['symbol'] & Pick<ExchangeSymbol, 'amount' | 'precision'>,
): SharedOrder | undefined => {
  const { symbolMode: mode, sideForUI: side, quote, quote_invest, leverage } = order;
  const isWaiting = isWaitingOpenOrder(order);
  const price = new SafeDecimal(orNaN(isWaiting ? order.priceForUI : order.active_position_avg_price_for_ui));
  if (isHistoryOrder(order) || !price.greaterThan(0)) return undefined;
  // In the quote coin. Coin-margined pairs are displayed inverted, so there this is already the quantity.
  const value = new SafeDecimal(orNaN(quote_invest)).times(orNaN(leverage));
  const orderedQuantity = mode === GridFuturesMode.coin_m ? value : value.div(price);
  const openQuantity = parseQtyToDisplay({
    qty: order.position_qty,
    avgPrice: order.active_position_avg_price,
    mode,
    precision: getFuturesCoinPrecision(quote),
  });
  const amount = (isWaiting ? orderedQuantity : new SafeDecimal(openQuantity).abs()).toDecimalPlaces(
    symbol.amount,
    SafeDecimal.ROUND_DOWN,
  );
  if (!amount.greaterThan(0)) return undefined;
  const priceText = price.toFixed(symbol.precision);
  return {
    symbol,
    side,
    amount: amount.toFixed(),
    isCoinMargined: mode === GridFuturesMode.coin_m,
    ...(isWaiting && order.mode === 'Trigger' ? { triggerPrice: priceText } : { price: priceText }),
  };
};

import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { ExchangeOrderSide } from '@/bot/terms';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import type { Numeric } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';

// A martingale is a bot that buys more of a coin each time its price falls by a step, and sells everything at a profit. Then the
// next round starts. The functions below list the orders of a round: the first one, and the "safety orders" at lower prices.
// `plannedOrders` calculates them for a new bot.

/** Only `curPrice` is in use. */
export const MTGFuturesDirection = stringEnum('up', 'down', 'middle', 'done', 'curPrice');

/** A row in the list of a round's orders, sorted by price. */
export interface LadderRow {
  price: number;
  /** The order was filled. */
  done: boolean;
  side?: ExchangeOrderSide;
  /** Previews always have the type `futures_martingale`, even for spot bots. No view reads it. */
  type?: ExchangeOrderType;
  /** Amount in the base coin, and its value. */
  amount?: number;
  filled_value?: number;
  /** Average price of the position after this order. */
  avgDealPrice?: number;
  /** Despite its name, only marks the row of the current price, as `curPrice`. Undefined for all other rows. */
  direction?: keyof typeof MTGFuturesDirection;
}

/** Converts the planned orders of a round, from the server or from `plannedOrders`. */
export const previewRows = (preview_orders: readonly Data[], trend: string): LadderRow[] =>
  preview_orders
    .map((order) => ({
      done: false,
      side: trend === GridFuturesTrend.long ? ExchangeOrderSide.buy : ExchangeOrderSide.sell,
      type: ExchangeOrderType.futures_martingale,
      price: toNumberOrNaN(order.open_price),
      amount: toNumberOrNaN(order.base_amount),
      avgDealPrice: toNumberOrNaN(order.average_price),
      filled_value: toNumberOrNaN(order.quote_amount),
    }))
    .toSorted((a, b) => b.price - a.price);

interface Context {
  /** `preview`: orders of a new bot. `detail`: orders of a running round, in which the current price is shown, too. */
  from: 'preview' | 'detail';
  currentPrice?: Numeric;
  estimateLiquidationPrice?: Numeric;
}

/** Adds the current price and the liquidation price as rows without an amount. Highest price first. */
export const ladderRows = (orders: readonly LadderRow[], context: Context): LadderRow[] => {
  const { from, currentPrice, estimateLiquidationPrice } = context;
  const rows = [...orders];
  if (from === 'detail')
    rows.push({ price: toNumberOrNaN(currentPrice), done: false, direction: 'curPrice' });
  if (isPositive(estimateLiquidationPrice))
    rows.push({ price: Number(estimateLiquidationPrice), done: false });
  return rows.toSorted((a, b) => b.price - a.price);
};

/** Formats the distance of a price from a reference price: "+1.5%". */
export const getSpreadPercent = (price: number, reference: number): string => {
  if (!reference) return '--%';
  const isSigned = true;
  const isTrimmed = true;
  return NumberCommonUtils.toPercent(((price - reference) / reference) * 100, isSigned, isTrimmed);
};

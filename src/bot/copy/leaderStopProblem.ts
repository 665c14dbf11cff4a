import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { percentStopsOf } from '@/bot/change/stops/percentStops';
import { isProfitStop } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { stopTypeFields } from '@/bot/read/gridFields';
import { gridOf } from '@/bot/read/gridOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { defineRecord, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type ClosingPrice, closingPricesOfGrid } from './gridClosingPrices';
import { closingPricesOfHedge } from './hedgeClosingPrices';

// A user can copy the grid bot of another user, the leader, with its settings. These include its stop-losses and take-profits. The
// price may have passed them in the meantime, so that the copy would close at once: the app then refuses to start it.

const readStopTypes = defineRecord(stopTypeFields);

const closingPricesOf = (order: ExchangeOrder): ClosingPrice[] => {
  const { exchangeGridV4FuturesOrder: futures, exchangeGridV4FuturesHedgeGridOrder: hedge } = order;
  if (hedge) return closingPricesOfHedge(hedge, order.isRunning);
  if (futures) {
    const isCoinMargined = futures.mode === GridFuturesMode.coin_m;
    return closingPricesOfGrid(futures, futures.trend, futures, { isCoinMargined });
  }
  const grid = gridOf(order);
  if (!grid) return [];
  // Spot grids can't be neutral: those without a trend are long.
  const trend = grid.trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long;
  // Not read from the grid's own record: newer grids can be published under an older type, whose record lacks the stop types.
  return closingPricesOfGrid(grid, trend, readStopTypes(botData(order)));
};

/**
 * Whether a stop-loss secures a part of the leader's profit. Its level is then a positive profit instead of a loss, and closes a new
 * copy at once, as that has no profit yet.
 */
const securesProfit = (order: ExchangeOrder): boolean => {
  const data = botData(order);
  // `long` and `short` are the grids of a hedge.
  const stopLosses = [data, data.long, data.short]
    .map(toRecordOrEmpty)
    .flatMap(({ loss_stop, loss_stop_type }) =>
      isProfitStop(loss_stop_type) ? toOptionalText(loss_stop) : [],
    );
  return [percentStopsOf(order)?.stopLoss, ...stopLosses].some((level) => isPositive(level));
};

/**
 * Error text if the leader's stops would close a copy immediately, as it starts at the current price and without a profit. `price`:
 * that of the traded pair, which coin-margined grids display as 1 ÷ price.
 */
export const leaderStopProblem = (order: ExchangeOrder, price: string | undefined): string | undefined => {
  if (securesProfit(order)) return $st('copy_stop_reached');
  const stops = closingPricesOf(order).filter((stop) => isPositive(stop.price));
  if (stops.length && !isPositive(price)) return $st('grid_error_no_price');
  const current = new SafeDecimal(price ?? 0);
  const isReached = stops.some(({ after, price: limit = 0 }) =>
    after === 'fall' ? current.lessThanOrEqualTo(limit) : current.greaterThanOrEqualTo(limit),
  );
  return isReached ? $st('copy_stop_reached') : undefined;
};

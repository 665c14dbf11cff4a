import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasMovingRange } from '@/bot/read/gridFields';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { type ChangedFields, isTradingState, type Move, noTrades, ordersOf } from './gridMove';
import { tradesBetween } from './gridTrades';

/** Balances of a spot grid after the trades on the way to a price. Undefined if they can't be predicted. */
export const tradeSpotGrid = (
  bot: ExchangeOrder,
  grid: GridOrder,
  { latestPrice, price, fees }: Move,
): ChangedFields | undefined => {
  const data = botData(bot);
  // The range would follow the price, and the grid would trade differently.
  if (hasMovingRange(data) && price > grid.high) return undefined;
  const orders = ordersOf(grid, data);
  // The collateral of a loan grid isn't traded.
  const coins = grid.baseAmount - (bot.orderType === 'gridLoan' ? grid.initBaseAmount : 0);
  const trades = isTradingState(data.status)
    ? tradesBetween({ ...orders, sellOrders: coins / orders.orderSize }, latestPrice, price, fees.spotFee)
    : noTrades;
  if (!trades) return undefined;
  const [base, quote] = [Number(trades.base), Number(trades.quote)];
  return {
    base_amount: grid.baseAmount + base,
    quote_amount: grid.quoteAmount + quote,
    latest_base_amount: grid.latestBaseAmount + base,
    latest_quote_amount: grid.latestQuoteAmount + quote,
  };
};

// Trades a coin by signals on the simulated spot market.

import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { money } from '../../money';
import { affordableAmount } from '../../spot/trade';
import { resultOf } from '../martingale/martingaleRounds';
import { watchProfitStops } from '../shares';
import type { SignalTrader } from './signalTrader';

/**
 * Keeps no position of its own: the caller passes the purchase back to `close`, which sells
 * exactly that amount.
 */
export const createSpotTrader = (desk: TradingDesk, request: JsonObject): SignalTrader => ({
  buy: (spending) => {
    const amount = affordableAmount(desk.pair, spending, desk.price());
    // An amount of 0 places no trade, so the caller adds no round and waits for the next buy
    // signal. Leverage is 1, as nothing is borrowed.
    return amount ? { purchase: desk.trade('buy', amount), leverage: money(1) } : undefined;
  },
  close: (purchase, { isLast }) => {
    const tag = isLast ? 'close_position' : undefined;
    const trade = desk.trade('sell', purchase.amount, undefined, { closes: purchase, tag });
    return { trade, profit: resultOf([purchase, trade]) };
  },
  watchStops: () => {
    watchProfitStops(desk, request.profit_stop_ratio, request.loss_stop_ratio);
  },
  // The bought coins lie in the bot's own balances, so adding their gain here would count it
  // twice.
  uncreditedProfit: () => 0n,
  stopListening: () => {},
  record: () => ({ market: 'spot' }),
  coinRecord: () => ({}),
});

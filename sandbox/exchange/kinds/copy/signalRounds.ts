// Describes the rounds of simulated bots that follow signals.

import type { Pair } from '../../../market/pairs';
import type { BotTrade } from '../../bots/history';
import { formatMoney, type Money } from '../../money';

/** Reason for a trade. */
export type Source = 'SIGNAL' | 'PROFIT_STOP' | 'LOSS_STOP' | 'LIQUIDATION' | 'MANUAL' | 'NORMAL';

/** A purchase, which a signal has caused, and the trade that closes it. */
export interface Round {
  purchase: BotTrade;
  /** Undefined while the position is open. */
  closing?: { trade: BotTrade; source: Source };
  profit: Money;
  /** Value of the position relative to its margin. */
  leverage: Money;
}

const tradeToWire = (trade: BotTrade, pair: Pair, source: Source) => ({
  hm_order_id: trade.id,
  base: pair.base,
  symbol: pair.symbol,
  side: trade.side,
  create_time: trade.time,
  alert_price: formatMoney(trade.price),
  amount: formatMoney(trade.amount),
  traded_amount: formatMoney(trade.amount),
  traded_cost: formatMoney(trade.value),
  average_price: formatMoney(trade.price),
  fee: formatMoney(trade.fee),
  fee_coin: pair.quote,
  fee_in_quote: formatMoney(trade.fee),
  trigger_source: source,
});

/** `number` counts the bot's rounds from 1. */
export const roundToWire = ({ purchase, closing, profit, leverage }: Round, pair: Pair, number: number) => ({
  round: number,
  base: pair.base,
  quote: pair.quote,
  start_time: purchase.time,
  finish_time: closing?.trade.time,
  status: closing ? 'finished' : 'running',
  profit: formatMoney(profit),
  nominal_leverage: formatMoney(leverage),
  alert_orders: [
    tradeToWire(purchase, pair, 'SIGNAL'),
    ...(closing ? [tradeToWire(closing.trade, pair, closing.source)] : []),
  ],
});

/*
 * Makes grid bots for the benchmarks: raw records go through the app's own converter, so that
 * measurements use the same kind of objects as the app. The index determines a bot's id and pair.
 */
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';

/** A running grid as sent by the servers. With the same index and another profit, it is an update of the same bot. */
export const botRecord = (index: number, pairCount: number, profit = 1) => ({
  hm_order_id: String(index),
  hm_order_type: 'grid_v5',
  user_id: '10000001',
  base: `COIN${index % pairCount}`,
  quote: 'USDT',
  exchange: 'velkor.v2',
  status: 'open',
  create_time: 1_780_000_000_000 + index,
  hm_order_data: {
    status: 'running',
    top: '200',
    bottom: '50',
    row: 60,
    grid_type: 'geometric',
    earn_coin: 'USDT',
    total_cost: '3000',
    base_amount: '12.5',
    quote_amount: '1750',
    base_total_investment: '0',
    quote_total_investment: '3000',
    open_price: '100',
    grid_profit: String(profit),
    profit_withdrawn: '0',
    close_sell_model: 'NOT_SELL',
    trx_history: 100 + profit,
    trx_24h: 12,
  },
});

/**
 * Throws if the converter returns nothing, so that callers can use the order without a check.
 */
export const convert = (record: unknown) => {
  const order = convertToExchangeOrder(record);
  if (!order) throw new Error('The record can not be read: nothing would be measured');
  return order;
};

/**
 * Pairs repeat in turn: of 100 bots with 25 pairs, bots 0, 25, 50 and 75 share `COIN0`.
 */
export const someBots = (count: number, pairCount: number) =>
  Array.from({ length: count }, (_, index) => convert(botRecord(index, pairCount)));

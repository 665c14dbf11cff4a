/*
 * Builds a hedge for tests from the raw data of its two sides, through the real conversion of
 * server records.
 */
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { Data } from '@/network/answer/fields';

/** A running side of a hedge from 100 to 200 dollars. */
export const runningSide = { top: 200, bottom: 100, row: 5, status: 'running' };

/**
 * Omitting a side passes undefined for it, so `hedgeOf()` has neither.
 */
export const hedgeOf = (long?: Data, short?: Data) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_hedge_grid',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { long, short },
  });
  if (!bot?.exchangeGridV4FuturesHedgeGridOrder) throw new Error('This is no hedge');
  return bot.exchangeGridV4FuturesHedgeGridOrder;
};

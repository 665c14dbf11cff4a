/*
 * Builds futures grids for tests by sending a raw server record through the real conversion, so
 * that derived fields are present as well.
 */
import type { FormatNum } from '@/base/texts/numbers';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { formatNumber } from '@/network/number/formatNumber';

/**
 * The fixed language keeps expected texts independent of the environment.
 */
export const num: FormatNum = (value, options) => formatNumber(value, 'en', options);

/** A grid from 100 to 200 dollars with 11 levels and the direction "long". `data` replaces fields of `hm_order_data`. */
export const botOf = (data: Data) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_grid_v4',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'open',
    hm_order_data: {
      top: 200,
      bottom: 100,
      row: 11,
      trend: 'long',
      profit_withdrawn: 0,
      profit_reduce: 0,
      profit_reinvest: 0,
      ...data,
    },
  });
  // Fails here rather than in a later assertion on an undefined grid.
  if (!bot?.exchangeGridV4FuturesOrder) throw new Error('This is no futures grid');
  return bot;
};
export const gridOf = (data: Data) => botOf(data).exchangeGridV4FuturesOrder;

import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getInnerOrder } from '@/bot/read/innerRecords';
import { calcGridOrderProfit } from './calcGridOrderProfit';

/** The perpetual of ETH has no price. */
const prices = new Map(
  Object.entries({
    'BTC/USDT': 100,
    'ETH/USDT': 10,
    'ETH/BTC': 0.1,
    'BTC.PERP/USDT': 101,
    'ETH.PERP/USDT': 0,
  }).map(([symbol, latest]) => [symbol, { latest }]),
);

const rounded = (value: unknown) => (typeof value === 'number' ? Number(value.toFixed(9)) : value);

/** The record of a bot that trades BTC, with its profit. `data`: the record as sent by the server. `price`: that of BTC. */
export const profitOf = (
  type: string,
  data: object,
  { price = 100, status = 'open', quote = 'USDT' } = {},
): Record<string, unknown> => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: type,
    base: 'BTC',
    quote,
    status,
    hm_order_data: data,
  });
  if (!bot) throw new Error('no bot');
  const record = getInnerOrder(calcGridOrderProfit(bot, price, prices)) ?? {};
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name, rounded(value)]));
};

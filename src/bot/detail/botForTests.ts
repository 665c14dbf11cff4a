import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** A running bot for BTC/USDT. `data` is the record of its type, `header` replaces fields that all types have. */
export const botOf = (type: string, data: object, header: object = {}): ExchangeOrder => {
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { status: 'running', ...data },
    ...header,
  });
  if (!bot) throw new Error(`${type} is no bot`);
  return bot;
};

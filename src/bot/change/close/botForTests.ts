import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** No withdrawn, reduced or reinvested profit. */
export const untouched = { profit_withdrawn: '0', profit_reduce: '0', profit_reinvest: '0' };
/** Returns a running bot. `data` replaces fields of its record. */
export const botForTests = (hm_order_type: string, data: object, quote = 'USDT') =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type,
    base: 'ETH',
    quote,
    status: 'open',
    hm_order_data: { status: 'running', ...untouched, ...data },
  }) as ExchangeOrder;

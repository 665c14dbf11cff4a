import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Returns the same bot as if its server had sent other data. */
export const withData = ({ originOrderData }: ExchangeOrder, data: object) =>
  convertToExchangeOrder({
    ...originOrderData,
    hm_order_data: Object.assign({}, originOrderData.hm_order_data, data),
  }) as ExchangeOrder;

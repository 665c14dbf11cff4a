import type { ExchangeOrderType } from '@/base/trade/orderTypes';

declare module '@/base/route/params' {
  interface RouteParams {
    BotFeedDetail: {
      hmOrderId: string;
      hmOrderType: ExchangeOrderType | string;
    };
  }
}

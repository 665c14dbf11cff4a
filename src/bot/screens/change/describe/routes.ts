import type { Observable } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';

declare module '@/base/route/params' {
  interface RouteParams {
    BotOrderNote: {
      orderId: string;
      orderType: ExchangeOrderType;
      /** What it says until now. */
      note?: string;
      /** Saves the notes of orders that aren't kept where the bots are. */
      modifyNote?: (orderId: string, note: string) => Observable<unknown>;
      onSuccess?: (saved: { orderId: string; contentValue: string }) => void;
    };
  }
}

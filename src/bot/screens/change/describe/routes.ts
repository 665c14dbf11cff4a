import type { Observable } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';

declare module '@/base/route/params' {
  interface RouteParams {
    BotOrderNote: {
      orderId: string;
      orderType: ExchangeOrderType;
      /** Current note. */
      note?: string;
      /** Saves the note of an order that isn't a bot. */
      modifyNote?: (orderId: string, note: string) => Observable<unknown>;
      onSuccess?: (saved: { orderId: string; contentValue: string }) => void;
    };
  }
}

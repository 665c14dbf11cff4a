import type { Observable } from 'rxjs';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';

declare module '@/base/route/params' {
  interface RouteParams {
    BotOrderNote: {
      orderId: string;
      orderType: ExchangeOrderType;
      /** Current note. */
      note?: string;
      /** Replaces the request that saves the note, for orders that other services manage. */
      modifyNote?: (orderId: string, note: string) => Observable<unknown>;
      /** `contentValue`: the saved note. */
      onSuccess?: (saved: { orderId: string; contentValue: string }) => void;
    };
  }
}

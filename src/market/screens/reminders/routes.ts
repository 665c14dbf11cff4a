import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

declare module '@/base/route/params' {
  interface RouteParams {
    ReminderCreatePage: {
      symbol?: ExchangeSymbol;
      /** Key of the pair in the address. After a reload of the page, only this is available. */
      pair?: string;
    };
    ReminderAllListPage:
      | {
          /** Key of the pair whose alerts come first. */
          pair?: string;
        }
      | undefined;
  }
}

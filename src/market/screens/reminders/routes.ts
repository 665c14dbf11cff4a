import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

declare module '@/base/route/params' {
  interface RouteParams {
    ReminderCreatePage: {
      symbol?: ExchangeSymbol;
      /** The pair's key, which stands in the address: a page that is loaded again has nothing else. */
      pair?: string;
    };
    ReminderAllListPage:
      | {
          /** The key of the pair whose reminders come first. */
          pair?: string;
        }
      | undefined;
  }
}

import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

declare module '@/base/route/params' {
  interface RouteParams {
    HomeSearchPage:
      | {
          /** Where the search was opened. */
          from?: string;
          /** Without experts. */
          hideKol?: boolean;
          /** Pairs only. */
          coinOnly?: boolean;
          /** Nothing but the history stands there before something is typed. */
          hiddenHotList?: boolean;
          placeholder?: string;
          /** Searches the meme-coin market only. */
          isSnarlowSearch?: boolean;
          /** Gets the chosen pair, once the page is closed. Without it the pair's page opens. */
          onSelect?: (symbol: ExchangeSymbol) => void;
        }
      | undefined;
  }
}

import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

declare module '@/base/route/params' {
  interface RouteParams {
    HomeSearchPage:
      | {
          /** The page that opened the search. */
          from?: string;
          /** Leaves out experts. */
          hideKol?: boolean;
          /** Searches only pairs. */
          coinOnly?: boolean;
          /** Hides popular pairs while the search text is empty. */
          hiddenHotList?: boolean;
          placeholder?: string;
          /** Searches only meme coins, for which "Snarlow" stands. */
          isSnarlowSearch?: boolean;
          /** Called with the selected pair, after the page was closed. By default, the pair's page opens. */
          onSelect?: (symbol: ExchangeSymbol) => void;
        }
      | undefined;
  }
}

import type { MainTabRouterName } from '@/base/route/names';
import type { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PickerMenuType } from '@/market/screens/list/menuLists';
import type { SearchCoinFromPage } from './SearchCoinFromPage';

export interface SymbolPickerParams {
  /** Lists futures instead of spot pairs. */
  pickFutures?: boolean;
  /** Shows the maximum leverage of each pair. */
  enableMaxLeverage?: boolean;
  /** The page that opens the picker. For some pages, rows look different, or a choice opens another page. */
  from?: SearchCoinFromPage | MainTabRouterName;
  /** Leaves out coin-margined pairs. */
  ignoreCoinMargin?: boolean;
  /** Called with the selected pair. By default, the pair is selected for the whole app. */
  onSymbolPickResult?: (symbol: ExchangeSymbol) => void;
  /** Key of the initial tab: a quote coin such as "BTC" for spot pairs, or a `TickerPageName` for futures. */
  tab?: string;
  /** The user's kind of prop trading, which uses funds of the exchange. Adds a tab with the pairs for it. */
  type?: MultiRichOrderType;
}

declare module '@/base/route/params' {
  interface RouteParams {
    /** All spot or futures pairs, in fixed tabs. */
    symbolPicker: SymbolPickerParams | undefined;
    /** Meme coins and tokens of US stocks. */
    OnChainSymbolPicker: Pick<SymbolPickerParams, 'from' | 'onSymbolPickResult'> | undefined;
    /** Coin-margined pairs for a new futures grid. */
    CoinMarginSymbolPicker: Pick<SymbolPickerParams, 'onSymbolPickResult'> | undefined;
    /** Pairs of one market, in lists that the server defines. */
    DynamicSymbolPicker:
      | (Pick<SymbolPickerParams, 'enableMaxLeverage' | 'onSymbolPickResult'> & {
          /** Selects the menu of a market. Defaults to spot. */
          menuType?: PickerMenuType;
          /** Id of the menu entry to open. */
          secondMenuId?: string;
          from?: SearchCoinFromPage;
        })
      | undefined;
  }
}

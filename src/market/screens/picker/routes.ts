import type { MainTabRouterName } from '@/base/route/names';
import type { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PickerMenuType } from './dynamic/menuTabs';
import type { SearchCoinFromPage } from './SearchCoinFromPage';

export interface SymbolPickerParams {
  /** Lists futures pairs. */
  pickFutures?: boolean;
  /** The rows tell how much leverage their pairs allow. */
  enableMaxLeverage?: boolean;
  from?: SearchCoinFromPage | MainTabRouterName;
  /** Without coin-margined pairs. */
  ignoreCoinMargin?: boolean;
  /** Gets the chosen pair. Without it the pair becomes the app's selected one. */
  onSymbolPickResult?: (symbol: ExchangeSymbol) => void;
  /** The tab to open. */
  tab?: string;
  /** The user trades for the exchange: the pairs for that have a tab of their own. */
  type?: MultiRichOrderType;
}

declare module '@/base/route/params' {
  interface RouteParams {
    symbolPicker: SymbolPickerParams | undefined;
    OnChainSymbolPicker: Pick<SymbolPickerParams, 'from' | 'onSymbolPickResult'> | undefined;
    CoinMarginSymbolPicker: Pick<SymbolPickerParams, 'onSymbolPickResult'> | undefined;
    DynamicSymbolPicker:
      | (Pick<SymbolPickerParams, 'enableMaxLeverage' | 'onSymbolPickResult'> & {
          /** Which market's menu is shown; the spot one when left out. */
          menuType?: PickerMenuType;
          /** The entry of the menu to open. */
          secondMenuId?: string;
          from?: SearchCoinFromPage;
        })
      | undefined;
  }
}

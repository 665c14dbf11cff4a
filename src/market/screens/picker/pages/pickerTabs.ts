import type { Translate } from '@/base/texts/translate';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { ExtendFirstTab, marketListOf } from '@/market/screens/list/marketLists';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import type { PickerTab } from '@/market/screens/picker/layout/PickerTabs';

interface Options {
  pickFutures?: boolean;
  /** Leaves out perpetuals whose margin isn't in dollars, such as "USDT.PERP/BTC" and "ETH.PERP/BTC". */
  onlyUSDT_PERP?: boolean;
  /** Adds a tab for tokens of US stocks. */
  hasStocks: boolean;
  /** Adds a tab with the pairs for trading with the exchange's money. */
  hasPropTrading?: boolean;
}

const futuresTabs = ({ onlyUSDT_PERP, hasStocks }: Options): string[] => [
  TickerPageName.FUTURE_PERPETUAL_USDT,
  ...(onlyUSDT_PERP ? [] : [TickerPageName.FUTURE_COIN_STANDARD, ExtendFirstTab.FUTURE_COINCOIN]),
  ...(hasStocks ? [TickerPageName.FUTURE_US_STOCK_TOKEN] : []),
];

/** Tabs of a picker: the favourites, and all pages that contain pairs. */
export const pickerTabs = (data: ExchangeSymbolData, options: Options, st: Translate): PickerTab[] => {
  // Spot pairs have a page for each quote coin. Its id is the coin, and also its title.
  const pages = options.pickFutures
    ? futuresTabs(options)
    : [...data.spotSymbolData.quotes, ...(options.hasStocks ? [TickerPageName.RWA_US_STOCK_TOKEN] : [])];
  const lists = pages.map((page) => marketListOf(page, data)).filter(({ symbols }) => symbols.length > 0);
  return [
    { key: TickerPageName.PICKS, title: st('picker_favourites') },
    ...lists.map(({ id, title }) => ({ key: id, title: title ? st(title) : id })),
    // Devices store the index of the selected tab, so this optional tab comes last and doesn't move the others.
    ...(options.hasPropTrading
      ? [{ key: TickerPageName.FUTURE_PROP_TRADING, title: st('picker_prop_trading') }]
      : []),
  ];
};

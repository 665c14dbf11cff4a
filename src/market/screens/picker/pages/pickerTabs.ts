import type { PlainMessageId, Translate } from '@/base/texts/translate';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import type { PickerTab } from '@/market/screens/picker/layout/PickerTabs';
import { ExtendFirstTab, symbolsOfPage } from '@/market/screens/picker/list/symbolsOfPage';

interface Options {
  pickFutures?: boolean;
  ignoreCoinMargin?: boolean;
  /** Adds a tab for tokens of US stocks. */
  hasStocks: boolean;
  /** Adds a tab with the pairs for trading with the exchange's money. */
  hasPropTrading?: boolean;
}

const titles: Record<string, PlainMessageId> = {
  [TickerPageName.PICKS]: 'picker_favourites',
  [TickerPageName.FUTURE_PERPETUAL_USDT]: 'picker_usdt_m',
  [TickerPageName.FUTURE_COIN_STANDARD]: 'picker_coin_m',
  [ExtendFirstTab.FUTURE_COINCOIN]: 'picker_coin_futures',
  [TickerPageName.FUTURE_US_STOCK_TOKEN]: 'picker_stocks',
  [TickerPageName.RWA_US_STOCK_TOKEN]: 'picker_stocks',
  [TickerPageName.FUTURE_PROP_TRADING]: 'picker_prop_trading',
};

const futuresTabs = ({ ignoreCoinMargin, hasStocks }: Options): string[] => [
  TickerPageName.FUTURE_PERPETUAL_USDT,
  ...(ignoreCoinMargin ? [] : [TickerPageName.FUTURE_COIN_STANDARD, ExtendFirstTab.FUTURE_COINCOIN]),
  ...(hasStocks ? [TickerPageName.FUTURE_US_STOCK_TOKEN] : []),
];

/** Tabs of a picker: the favourites, and all pages that contain pairs. */
export const pickerTabs = (data: ExchangeSymbolData, question: Options, st: Translate): PickerTab[] => {
  const pages = question.pickFutures
    ? futuresTabs(question)
    : [...data.spotSymbolData.quotes, ...(question.hasStocks ? [TickerPageName.RWA_US_STOCK_TOKEN] : [])];
  const nonEmptyPages = pages.filter((page) => symbolsOfPage(page, data).length > 0);
  // Last, as devices store the index of the last tab.
  const propTradingPages = question.hasPropTrading ? [TickerPageName.FUTURE_PROP_TRADING] : [];
  return [TickerPageName.PICKS, ...nonEmptyPages, ...propTradingPages].map((key) => {
    const title = titles[key];
    return { key, title: title ? st(title) : key };
  });
};

import type { PlainMessageId, Translate } from '@/base/texts/translate';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import type { PickerTab } from '@/market/screens/picker/layout/PickerTabs';
import { ExtendFirstTab, symbolsOfPage } from '@/market/screens/picker/list/symbolsOfPage';

interface Question {
  pickFutures?: boolean;
  ignoreCoinMargin?: boolean;
  /** The tokens of US stocks have a tab of their own. */
  hasStocks: boolean;
  /** The pairs with which the user trades the exchange's money have a tab of their own, too. */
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

const futuresTabs = ({ ignoreCoinMargin, hasStocks }: Question): string[] => [
  TickerPageName.FUTURE_PERPETUAL_USDT,
  ...(ignoreCoinMargin ? [] : [TickerPageName.FUTURE_COIN_STANDARD, ExtendFirstTab.FUTURE_COINCOIN]),
  ...(hasStocks ? [TickerPageName.FUTURE_US_STOCK_TOKEN] : []),
];

/** The tabs of a picker: the favourites, and every page that has pairs. */
export const pickerTabs = (data: ExchangeSymbolData, question: Question, st: Translate): PickerTab[] => {
  const pages = question.pickFutures
    ? futuresTabs(question)
    : [...data.spotSymbolData.quotes, ...(question.hasStocks ? [TickerPageName.RWA_US_STOCK_TOKEN] : [])];
  const filled = pages.filter((page) => symbolsOfPage(page, data).length > 0);
  // At the end: phones remember the last tab by its place.
  const own = question.hasPropTrading ? [TickerPageName.FUTURE_PROP_TRADING] : [];
  return [TickerPageName.PICKS, ...filled, ...own].map((key) => {
    const title = titles[key];
    return { key, title: title ? st(title) : key };
  });
};

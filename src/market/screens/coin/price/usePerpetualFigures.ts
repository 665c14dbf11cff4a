/*
 * Supplies the grid cells that a perpetual has in addition to its daily figures. One futures index
 * is the source of both prices and is also passed to the hook that writes the funding text. The
 * prices are converted for the futures mode before formatting, and '--' replaces a missing or zero
 * price.
 */
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { GridValue } from '@/component/row/FigureGrid';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useFundingRateText } from '@/market/views/orderBook/useFundingRate';

/** Mark price, index price and funding rate of a perpetual. */
export const usePerpetualFigures = (symbol: ExchangeSymbol): GridValue[] => {
  const st = useStr();
  const num = useNum();
  const { base, quote, options } = symbol;
  const index = useFuturesIndex({ base, quote, isActive: usePageActive() });
  const displayedPair = useSymbolForFuturesMode(symbol, options?.futuresMode);
  const funding = useFundingRateText(symbol, index);
  // Coin-margined pairs are displayed with inverted prices.
  const price = (value?: number) =>
    value
      ? num(parsePriceForMode(value, displayedPair, options?.futuresMode), priceFormat(displayedPair))
      : '--';
  return [
    { title: st('coin_market_mark'), value: price(index?.mark_price) },
    { title: st('coin_market_index'), value: price(index?.index_price) },
    {
      title: st('order_book_funding'),
      value: funding,
      // Hands over the index of the current render, so the page can start with the values shown
      // here. It is undefined if the user taps before the index has arrived.
      onAsk: () => navigate('FundingRatePage', { symbol, pair: symbol.symbol, initFutures: index }),
    },
  ];
};

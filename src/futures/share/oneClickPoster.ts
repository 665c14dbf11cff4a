import { leverageText } from '@/futures/account/leverageText';
import {
  getClosePositionAVGPrice,
  getHistoryPositionAVGPrice as averageEntryPriceOf,
  isHistoryOrder,
} from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { netProfitOf } from '@/futures/oneClick/profits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { getSymbolKey } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { PosterData } from '@/share/poster';
import { positionPoster } from './positionPoster';

const latestPriceOf = ({ base, quote }: OneClickOrder): string | undefined => {
  const latest = getTickerSocket().tickersOf({ base, quote }).get(getSymbolKey({ base, quote }))?.latest;
  return latest ? new SafeDecimal(latest).toFixed() : undefined;
};

/** Poster for a one-click position. `displayedPair` is inverted for coin-margined positions. */
export const oneClickPoster = (
  order: OneClickOrder,
  { pair, displayedPair }: Record<'pair' | 'displayedPair', ExchangeSymbol>,
): PosterData => {
  const hasEnded = isHistoryOrder(order);
  const price = hasEnded ? getClosePositionAVGPrice(order) : latestPriceOf(order);
  const entry = hasEnded ? averageEntryPriceOf(order) : order.active_position_avg_price;
  // The profit of ended positions doesn't depend on the price.
  const profit = hasEnded || price !== undefined ? netProfitOf(order, price ?? 0) : undefined;
  /** Converts a price of the traded pair to the displayed one. Undefined if it is missing or 0. */
  const displayedPrice = (tradedPrice?: string) =>
    Number(tradedPrice) ? parsePriceForMode(tradedPrice, displayedPair, order.symbolMode) : undefined;
  return positionPoster(
    {
      isLong: order.sideForUI === 'BUY',
      mode: leverageText(order.leverage),
      profit,
      entryPrice: displayedPrice(entry),
      price: displayedPrice(price),
      priceTitle: hasEnded ? 'history_close_price' : 'one_click_latest',
      margin: order.quote_invest,
      // Limit and trigger orders can have waited, and the record has no time of their opening.
      openedAt: order.mode === 'Limit' || order.mode === 'Trigger' ? undefined : order.create_time,
      closedAt: hasEnded ? order.strategy_quit_time : undefined,
    },
    displayedPair,
    pair,
  );
};

import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Ticker } from '@/market/ticker/Ticker';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

export type Prices = ReadonlyMap<string, Ticker>;

/** Pairs whose prices are needed to calculate a bot's profit. An undefined `market` is the exchange's own one. */
export const pricedPairs = (order: ExchangeOrder) =>
  OrderUtils.getPricePairs(order).map((pair) => ({ ...pair, market: pair.market || undefined }));

/**
 * Returns a function that reads the latest prices, to which the caller must be subscribed. Prices stored by the last run of the
 * app are excluded, as mixing them with current ones gives wrong results.
 */
export const priceReader = (pairs: ReturnType<typeof pricedPairs>) => {
  const collect = getTickerSocket().collector(pairs);
  return (): Prices => {
    const prices = collect();
    for (const [symbol, { isStored }] of prices) if (isStored) prices.delete(symbol);
    return prices;
  };
};

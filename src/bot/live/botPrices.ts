import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Ticker } from '@/market/ticker/Ticker';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

export type Prices = ReadonlyMap<string, Ticker>;

/** At whose prices a bot is valued. */
export const pricedPairs = (order: ExchangeOrder) =>
  OrderUtils.getPricePairs(order).map((pair) => ({ ...pair, market: pair.market || undefined }));

/** Reads the prices of some pairs. At those of an earlier visit, beside newer ones, nobody has ever gained anything. */
export const priceReader = (pairs: ReturnType<typeof pricedPairs>) => {
  const collect = getTickerSocket().collector(pairs);
  return (): Prices => {
    const prices = collect();
    for (const [symbol, { isStored }] of prices) if (isStored) prices.delete(symbol);
    return prices;
  };
};

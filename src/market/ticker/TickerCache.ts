import { CacheData } from '@/market/quotation/CacheData';
import { getDefaultExchange, isOwnExchange } from '@/market/quotation/exchanges';
import { MarketTickers } from './MarketTickers';

/** Latest tickers of all pairs by market and symbol. */
export class TickerCache extends CacheData<Map<string, MarketTickers>> {
  constructor() {
    super(new Map());
  }

  /** Tickers of a market. Creates an empty collection if there is none. */
  of(market: string): MarketTickers {
    const markets = this.getData();
    // Servers use two names for the exchange's own market.
    const name = isOwnExchange(market) ? getDefaultExchange() : market;
    const existingTickers = markets.get(name);
    if (existingTickers) return existingTickers;
    const tickers = new MarketTickers();
    markets.set(name, tickers);
    return tickers;
  }
}

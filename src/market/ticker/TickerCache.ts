import { CacheData } from '../quotation/CacheData';
import { MarketTickers } from './MarketTickers';

/** The latest ticker of every pair, by market and symbol. */
export class TickerCache extends CacheData<Map<string, MarketTickers>> {
  constructor() {
    super(new Map());
  }

  /** The tickers of a market, which may have none yet. */
  of(market: string): MarketTickers {
    const markets = this.getData();
    const known = markets.get(market);
    if (known) return known;
    const tickers = new MarketTickers();
    markets.set(market, tickers);
    return tickers;
  }
}

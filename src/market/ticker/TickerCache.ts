import { CacheData } from '@/market/quotation/CacheData';
import { getDefaultExchange, isOwnExchange } from '@/market/quotation/exchanges';
import { MarketTickers } from './MarketTickers';

/** The latest ticker of every pair, by market and symbol. */
export class TickerCache extends CacheData<Map<string, MarketTickers>> {
  constructor() {
    super(new Map());
  }

  /** The tickers of a market, which may have none yet. */
  of(market: string): MarketTickers {
    const markets = this.getData();
    const name = isOwnExchange(market) ? getDefaultExchange() : market;
    const known = markets.get(name);
    if (known) return known;
    const tickers = new MarketTickers();
    markets.set(name, tickers);
    return tickers;
  }
}

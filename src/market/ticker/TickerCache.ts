import { CacheData } from '@/market/quotation/CacheData';
import { getDefaultExchange, isOwnExchange } from '@/market/quotation/exchanges';
import { ExchangeTickers } from './ExchangeTickers';

/** Latest tickers of all pairs by exchange and symbol. */
export class TickerCache extends CacheData<Map<string, ExchangeTickers>> {
  constructor() {
    super(new Map());
  }

  /** Tickers of an exchange, by its id. Creates an empty collection if there is none. */
  of(exchange: string): ExchangeTickers {
    const tickersByExchange = this.getData();
    // Servers use two ids for the app's own exchange.
    const id = isOwnExchange(exchange) ? getDefaultExchange() : exchange;
    const existingTickers = tickersByExchange.get(id);
    if (existingTickers) return existingTickers;
    const tickers = new ExchangeTickers();
    tickersByExchange.set(id, tickers);
    return tickers;
  }
}

import { ALL_EXCHANGE_SYMBOLS, getDefaultExchange } from '@/market/quotation/exchanges';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { RequestOpenPrice } from './openPrice/RequestOpenPrice';
import { getTzChangePercent } from './openPrice/tzChange';
import type { TickerPair } from './symbolKey';
import { type TickerItem, toTicker, type WireTicker } from './Ticker';
import { TickerWebsocket } from './TickerWebsocket';

const storedKey = 'velkor_cached_ticker_key_3';

/**
 * Version 3 of the ticker socket, with tickers of the app's own exchange. They contain only the change of the last 24 hours: the app
 * calculates the change since midnight from opening prices.
 */
export class TickerWebsocketV3 extends TickerWebsocket {
  private readonly openPrices = new RequestOpenPrice(this.dataCache);

  initTickerCache() {
    this.restore(getTradeDependencyInstance().getLocalStorageV2().getItem(storedKey));
  }

  protected store(text: string) {
    getTradeDependencyInstance().getLocalStorageV2().setItem(storedKey, text);
  }

  /** Also requests the opening price of each subscribed pair. */
  protected toRequestedItems(items: TickerItem[]) {
    this.openPrices.pushSymbols(items);
    return items;
  }

  protected exchangeOf = getDefaultExchange;
  protected itemOf = ({ base, quote }: TickerPair) => ({ base, quote });
  protected allPairItems = (exchange: string) =>
    exchange === getDefaultExchange() ? [ALL_EXCHANGE_SYMBOLS] : [];

  protected parse(wire: WireTicker) {
    return toTicker(wire, wire.e ?? getDefaultExchange(), {
      isDisplayed: this.openPrices.isTimeZoneSelected,
      changeFor: (latest) => getTzChangePercent(latest, this.openPrices.getPrice(wire.b, wire.q)),
    });
  }
}

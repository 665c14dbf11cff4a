import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getDefaultExchange } from '../quotation/exchanges';
import { quotationDependency } from '../quotation/quotationDependency';
import type { TickerPair } from './symbolKey';
import { type TickerItem, toTicker, type WireTicker } from './Ticker';
import { TickerWebsocket } from './TickerWebsocket';

const storedKey = 'velkor_cached_ticker_key';

/** The tickers of every market. The server works out the change of a day for the offset that it is told. */
export class TickerWebsocketV2 extends TickerWebsocket {
  private tzOffset?: number;

  override handleTickerData(data: unknown) {
    super.handleTickerData(data);
    const tzOffset = quotationDependency.getTickerTimeZone?.();
    if (tzOffset === this.tzOffset) return;
    this.tzOffset = tzOffset;
    this.tickerPairPoolMgr.justReSubscribe();
  }

  async initTickerCache() {
    const text = await getTradeDependencyInstance()
      .getLocalStorage()
      .getItem(storedKey)
      .catch(() => undefined);
    this.restore(text);
  }

  protected store(text: string) {
    getTradeDependencyInstance()
      .getLocalStorage()
      .setItem(storedKey, text)
      .catch(() => {});
  }

  protected prepare(items: TickerItem[]) {
    const { tzOffset } = this;
    return tzOffset === undefined ? items : items.map((item) => ({ ...item, tz_offset: tzOffset }));
  }

  protected marketOf = ({ market = getDefaultExchange() }: Partial<TickerPair>) => market;
  protected itemOf = (pair: TickerPair) => ({
    market: this.marketOf(pair),
    base: pair.base,
    quote: pair.quote,
  });
  protected wholeMarketItems = (market: string) => [{ market, base: '', quote: '' }];

  protected parse(wire: WireTicker) {
    const change = wire.tc ?? undefined;
    return toTicker(wire, wire.e, {
      isChosen: this.tzOffset !== undefined,
      at: () => (change === undefined ? undefined : Number(change)),
    });
  }
}

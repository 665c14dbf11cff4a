import { EXCHANGE_VELKOR_SWAP, getDefaultExchange } from '@/market/quotation/exchanges';
import { quotationDependency } from '@/market/quotation/quotationDependency';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getSymbolKey, type TickerPair } from './symbolKey';
import { type TickerItem, toTicker, type WireTicker } from './Ticker';
import { TickerWebsocket } from './TickerWebsocket';

const storedKey = 'velkor_cached_ticker_key';

/** Milliseconds after which perpetuals without a price are asked for by another name of their market, and the longest. */
const waitLimit = { first: 3000, longest: 30_000 };

const isOwnPerpetual = ({ market, base = '' }: TickerItem) =>
  base.endsWith('.PERP') && (market === undefined || market === getDefaultExchange());

/** The tickers of every market. The server works out the change of a day for the offset that it is told. */
export class TickerWebsocketV2 extends TickerWebsocket {
  private tzOffset?: number;
  /** Some servers know perpetuals by one name of the own market, some by the other. */
  private perpetualMarket = getDefaultExchange();
  private wait = waitLimit.first;
  private waiting?: ReturnType<typeof setTimeout>;
  private isNameKnown = false;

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
    const { tzOffset, perpetualMarket: market } = this;
    const perpetuals = items.filter(isOwnPerpetual);
    if (perpetuals.length) this.expectPrices(perpetuals);
    const named =
      market === getDefaultExchange()
        ? items
        : items.map((item) => (isOwnPerpetual(item) ? { ...item, market } : item));
    return tzOffset === undefined ? named : named.map((item) => ({ ...item, tz_offset: tzOffset }));
  }

  /** Until a first price has come, both names are tried in turn. */
  private expectPrices(perpetuals: readonly TickerItem[]) {
    if (this.isNameKnown || this.waiting) return;
    const tickers = this.tickersOf();
    this.waiting = setTimeout(() => {
      this.waiting = undefined;
      this.isNameKnown = perpetuals.some(({ base = '', quote = '' }) => {
        const ticker = tickers.get(getSymbolKey({ base, quote }));
        return ticker && !ticker.isStored;
      });
      if (this.isNameKnown || !this.tickerPairPoolMgr.size) return;
      this.wait = Math.min(this.wait * 2, waitLimit.longest);
      this.perpetualMarket =
        this.perpetualMarket === getDefaultExchange() ? EXCHANGE_VELKOR_SWAP : getDefaultExchange();
      this.tickerPairPoolMgr.justReSubscribe();
    }, this.wait);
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

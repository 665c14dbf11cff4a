import { EXCHANGE_VELKOR_SWAP, getDefaultExchange } from '@/market/quotation/exchanges';
import { quotationDependency } from '@/market/quotation/quotationDependency';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getSymbolKey, type TickerPair } from './symbolKey';
import { type TickerItem, toTicker, type WireTicker } from './Ticker';
import { TickerWebsocket } from './TickerWebsocket';

const storedKey = 'velkor_cached_ticker_key';

/** Milliseconds before perpetuals without a price are requested by the other id of their exchange. Doubles up to `max`. */
const retryDelay = { first: 3000, max: 30_000 };

const isOwnPerpetual = ({ market, base = '' }: TickerItem) =>
  base.endsWith('.PERP') && (market === undefined || market === getDefaultExchange());

/**
 * Version 2 of the ticker socket, which receives live prices of all exchanges. The server calculates the daily change for the time
 * zone that the user has selected.
 *
 * Servers know the app's own perpetuals by one of two exchange ids, and send no prices for the other. Which one is unknown, so this
 * class tries them in turn until a price arrives.
 */
export class TickerWebsocketV2 extends TickerWebsocket {
  /** Offset of the time zone from UTC in seconds. Undefined if the user has selected the change of the last 24 hours. */
  private tzOffset?: number;
  /** Id of the exchange in subscriptions of perpetuals. Some servers expect the default one, others `EXCHANGE_VELKOR_SWAP`. */
  private perpetualExchange = getDefaultExchange();
  private currentDelay = retryDelay.first;
  private retryTimer?: ReturnType<typeof setTimeout>;
  /** Prices of perpetuals have arrived for `perpetualExchange`. */
  private isExchangeConfirmed = false;

  override handleTickerData(data: unknown) {
    super.handleTickerData(data);
    // The setting is checked with each push. If it has changed, the server must calculate the daily changes anew.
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

  /** Adds the UTC offset, and the id of the exchange to perpetuals. Called for each subscription, and for repeated ones. */
  protected toRequestedItems(items: TickerItem[]) {
    const { tzOffset, perpetualExchange: market } = this;
    const perpetuals = items.filter(isOwnPerpetual);
    if (perpetuals.length) this.retryWithOtherId(perpetuals);
    const itemsWithExchange =
      market === getDefaultExchange()
        ? items
        : items.map((item) => (isOwnPerpetual(item) ? { ...item, market } : item));
    if (tzOffset === undefined) return itemsWithExchange;
    return itemsWithExchange.map((item) => ({ ...item, tz_offset: tzOffset }));
  }

  /** Alternates between the two ids of the exchange until the first price arrives. */
  private retryWithOtherId(perpetuals: readonly TickerItem[]) {
    if (this.isExchangeConfirmed || this.retryTimer) return;
    // This map is live: when the timer runs, it also contains the prices that have arrived since.
    const tickers = this.tickersOf();
    this.retryTimer = setTimeout(() => {
      this.retryTimer = undefined;
      this.isExchangeConfirmed = perpetuals.some(({ base = '', quote = '' }) => {
        const ticker = tickers.get(getSymbolKey({ base, quote }));
        return ticker && !ticker.isStored;
      });
      if (this.isExchangeConfirmed || !this.tickerPairPoolMgr.size) return;
      this.currentDelay = Math.min(this.currentDelay * 2, retryDelay.max);
      this.perpetualExchange =
        this.perpetualExchange === getDefaultExchange() ? EXCHANGE_VELKOR_SWAP : getDefaultExchange();
      // Calls `toRequestedItems` again, which starts the next timer.
      this.tickerPairPoolMgr.justReSubscribe();
    }, this.currentDelay);
  }

  protected exchangeOf = ({ market = getDefaultExchange() }: Partial<TickerPair>) => market;
  protected itemOf = (pair: TickerPair) => ({
    market: this.exchangeOf(pair),
    base: pair.base,
    quote: pair.quote,
  });
  protected allPairItems = (exchange: string) => [{ market: exchange, base: '', quote: '' }];

  protected parse(wire: WireTicker) {
    // Change since midnight in the time zone `tzOffset`, which the server has calculated.
    const dailyChange = wire.tc ?? undefined;
    return toTicker(wire, wire.e, {
      // If the user has selected no time zone, the ticker shows the change of the last 24 hours instead.
      isDisplayed: this.tzOffset !== undefined,
      changeFor: () => (dailyChange === undefined ? undefined : Number(dailyChange)),
    });
  }
}

import { OrderBookV2WebSocket } from '@/market/depth/OrderBookV2WebSocket';
import { TradesWebSocket } from '@/market/depth/TradesWebSocket';
import { FIndexWebSocket } from '@/market/quotation/FIndexWebSocket';
import { KlineWebSocket } from '@/market/quotation/KlineWebSocket';
import { QuotationConnection } from '@/market/quotation/QuotationConnection';
import { quotationDependency } from '@/market/quotation/quotationDependency';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { getGlobalQuotationSocketManager } from '@/market/quotation/version3/getGlobalQuotationSocketManager';
import type { QuotationSocketManager } from '@/market/quotation/version3/QuotationSocketManager';
import type { TickerWebsocket } from '@/market/ticker/TickerWebsocket';
import { TickerWebsocketV2 } from '@/market/ticker/TickerWebsocketV2';
import { hosts } from '@/network/request/ask';
import { CurrencyPriceWebSocket } from './CurrencyPriceWebSocket';

const { ticker, orderBook, trade, kline, fIndex, currencyPrice } = SubscribeEventType;

/**
 * The app's way to live prices. It owns the version-2 quotation connection, and hands out the version-3 one's objects for
 * the channels that have moved there.
 */
export class QuotationSocketMgr extends QuotationConnection {
  readonly tickerWebSocket = new TickerWebsocketV2(this.sendOnChannel);
  readonly orderBookWebSocket = new OrderBookV2WebSocket(this.sendOnChannel);
  readonly tradesWebSocketV2 = new TradesWebSocket(this.sendOnChannel);
  readonly klineWebSocket = new KlineWebSocket(this.sendOnChannel);
  readonly fIndexWebSocket = new FIndexWebSocket(this.sendOnChannel);
  readonly currencyPriceWebSocket = new CurrencyPriceWebSocket(this.sendOnChannel);

  private readonly carriers = new Map<SubscribeEventType, QuotationSocketMgr | QuotationSocketManager>();

  protected readonly tag = 'QuotationSocketMgr';
  protected readonly stateName = 'exchange_websocket';
  protected readonly receivers = new Map<unknown, (data: unknown) => void>([
    [ticker, (data) => this.tickerWebSocket.handleTickerData(data)],
    [orderBook, (data) => this.orderBookWebSocket.handleOrderBookData(data)],
    [trade, (data) => this.tradesWebSocketV2.handleTradeData(data)],
    [kline, (data) => this.klineWebSocket.handleKlineData(data)],
    [fIndex, (data) => this.fIndexWebSocket.handleData(data)],
    [currencyPrice, (data) => this.currencyPriceWebSocket.handleData(data)],
  ]);

  getTickerWebSocket = (): TickerWebsocket => this.carrierOf(ticker).tickerWebSocket;
  getOrderBookV2WebSocket = () => this.carrierOf(orderBook).orderBookWebSocket;
  getTradesWebSocket = () => this.carrierOf(trade).tradesWebSocketV2;
  getKlineWebSocket = () => this.carrierOf(kline).klineWebSocket;
  getFIndexWebSocket = () => this.carrierOf(fIndex).fIndexWebSocket;
  getCurrencyPriceWebSocket = () => this.currencyPriceWebSocket;

  /** Decided once for each channel: its readers would not follow it when the switches arrive late. */
  private carrierOf(channel: SubscribeEventType) {
    const known = this.carriers.get(channel);
    if (known) return known;
    const isMoved = quotationDependency.enableWS3Channel?.(channel) ?? false;
    const carrier = isMoved ? getGlobalQuotationSocketManager() : this;
    this.carriers.set(channel, carrier);
    if (carrier !== this && !carrier.isWanted) carrier.start(channel);
    return carrier;
  }

  protected getUrl = () => `${hosts().webSocketHost}/stream/v2`;

  /** This server knows no heartbeat, but answers each subscription at once. */
  protected askForLife() {
    const text = this.findSubscription();
    if (!text) return false;
    this.webSocket?.next(text);
    return true;
  }

  /** Its reports tell no cause. */
  override start() {
    super.start();
  }

  override onAppStateChanged(isPaused: boolean) {
    getGlobalQuotationSocketManager().onAppStateChanged(isPaused);
    super.onAppStateChanged(isPaused);
  }

  report(event: string, text: string) {
    this.reportWith(`${event}_v2`, text, '');
  }

  /** Whether a locale, or one of several, is the one in which the server speaks to this user. */
  passLocale(locale: string | readonly string[]): boolean {
    const current = quotationDependency.getLocaleForWS?.()?.toLowerCase();
    if (!current || !locale.length) return false;
    return typeof locale === 'string' ? locale === current : locale.includes(current);
  }
}

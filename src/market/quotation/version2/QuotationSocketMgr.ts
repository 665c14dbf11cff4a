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
import { hosts } from '@/network/request/requests';
import { CurrencyPriceWebSocket } from './CurrencyPriceWebSocket';

const { ticker, orderBook, trade, kline, fIndex, currencyPrice } = SubscribeEventType;

/**
 * Connection for live prices, order books and charts, with version 2 of their protocol. `QuotationSocketManager` is the one for
 * version 3, to which the server is moving its channels. For channels that have moved, the getters return the objects of that
 * connection, so that subscribers only need this class.
 */
export class QuotationSocketMgr extends QuotationConnection {
  // These always belong to version 2. Subscribers use the getters below, which select the version.
  readonly tickerWebSocket = new TickerWebsocketV2(this.sendOnChannel);
  readonly orderBookWebSocket = new OrderBookV2WebSocket(this.sendOnChannel);
  readonly tradesWebSocketV2 = new TradesWebSocket(this.sendOnChannel);
  readonly klineWebSocket = new KlineWebSocket(this.sendOnChannel);
  /** Index prices, mark prices and funding rates of futures. */
  readonly fIndexWebSocket = new FIndexWebSocket(this.sendOnChannel);
  readonly currencyPriceWebSocket = new CurrencyPriceWebSocket(this.sendOnChannel);

  private readonly connections = new Map<SubscribeEventType, QuotationSocketMgr | QuotationSocketManager>();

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

  getTickerWebSocket = (): TickerWebsocket => this.connectionOf(ticker).tickerWebSocket;
  getOrderBookV2WebSocket = () => this.connectionOf(orderBook).orderBookWebSocket;
  getTradesWebSocket = () => this.connectionOf(trade).tradesWebSocketV2;
  getKlineWebSocket = () => this.connectionOf(kline).klineWebSocket;
  getFIndexWebSocket = () => this.connectionOf(fIndex).fIndexWebSocket;
  // Version 3 doesn't have this channel.
  getCurrencyPriceWebSocket = () => this.currencyPriceWebSocket;

  /** Selects the connection of a channel once, as existing subscriptions would not follow a later change. */
  private connectionOf(channel: SubscribeEventType) {
    const selectedConnection = this.connections.get(channel);
    if (selectedConnection) return selectedConnection;
    const usesVersion3 = quotationDependency.enableWS3Channel?.(channel) ?? false;
    const connection = usesVersion3 ? getGlobalQuotationSocketManager() : this;
    this.connections.set(channel, connection);
    // The connection for version 3 only opens when a channel needs it. `channel` is the reason that its logs mention.
    if (connection !== this && !connection.isInUse) connection.start(channel);
    return connection;
  }

  protected getUrl = () => `${hosts().webSocketHost}/stream/v2`;

  /** Repeats a subscription: this server has no ping, but responds to each subscription immediately. */
  protected probeConnection() {
    const text = this.findSubscription();
    if (!text) return false;
    this.webSocket?.next(text);
    return true;
  }

  /** Ignores the source, such as "reconnect", as the reports of this version don't contain it. */
  override start(_source?: string) {
    super.start();
  }

  override onAppStateChanged(isPaused: boolean) {
    getGlobalQuotationSocketManager().onAppStateChanged(isPaused);
    super.onAppStateChanged(isPaused);
  }

  report(event: string, text: string) {
    this.reportWith(`${event}_v2`, text, '');
  }

  /** Whether `locale` is, or contains, the language in which the server sends data to this user. */
  passLocale(locale: string | readonly string[]): boolean {
    const current = quotationDependency.getLocaleForWS?.()?.toLowerCase();
    if (!current || !locale.length) return false;
    return typeof locale === 'string' ? locale === current : locale.includes(current);
  }
}

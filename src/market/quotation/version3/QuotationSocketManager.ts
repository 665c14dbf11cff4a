/*
 * Routes each incoming message to the object of its channel, and times responses on the way.
 * Sending stores a start time per channel, and receiving turns it into a record in a cache, from
 * which subscribers get throttled updates. Reconnections are timed in the same way, under a key of
 * their own. The base class owns the socket and its states, and the overrides here add
 * measurements, reports and a growing delay around its steps.
 */
import { catchError, EMPTY, type Observable } from 'rxjs';
import { OrderBookV2WebSocket } from '@/market/depth/OrderBookV2WebSocket';
import { TradesWebSocket } from '@/market/depth/TradesWebSocket';
import { CacheData } from '@/market/quotation/CacheData';
import type { CloseCode } from '@/market/quotation/CloseCode';
import type { QuotationSocket } from '@/market/quotation/createSocketSubject';
import { FIndexWebSocket } from '@/market/quotation/FIndexWebSocket';
import { isWebPlatform } from '@/market/quotation/isWebPlatform';
import { type QuotationMessage, QuotationSocketManagerTAG } from '@/market/quotation/jsonDeserializer';
import { KlineWebSocket } from '@/market/quotation/KlineWebSocket';
import { AB_TEST_TAG, getABTestConfig } from '@/market/quotation/platform/abTest';
import { PerfReport } from '@/market/quotation/platform/PerfReport';
import { QuotationConnection } from '@/market/quotation/QuotationConnection';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { TickerWebsocketV3 } from '@/market/ticker/TickerWebsocketV3';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { hosts } from '@/network/request/requests';
import { type ConnectionRecord, RECONNECT, recordReceiveTime, recordSendTime } from './channelLatency';
import { HeartbeatWebSocket } from './HeartbeatWebSocket';

/** Measurements by channel, oldest first. */
export type ConnectionRecordMap = ReadonlyMap<string, readonly ConnectionRecord[]>;

/**
 * Applies to each channel separately.
 */
const maxRecords = 10;
/** Minimum milliseconds between two updates of the measurements for subscribers. */
const minEmitInterval = 1000;
/** In milliseconds. */
const maxReconnectDelay = 5000;

/** Connection for live prices, order books and charts, with version 3 of their protocol. Also measures response times. */
export class QuotationSocketManager extends QuotationConnection {
  /** Only read by tests. */
  readonly closeCodes: CloseCode[] = [];
  /**
   * The map in the cache is replaced on each change and never modified, so subscribers can keep
   * one that they have received.
   */
  readonly connectionRecordCache = new CacheData<ConnectionRecordMap>(new Map());
  /** Time of the last update of the measurements for subscribers. */
  pushRecordTime = 0;
  /** Number of the next attempt to reconnect, on which its delay depends. */
  reconnectCount = 1;
  /**
   * The latest delayed start, kept so that a newer one can cancel it.
   */
  reconnectTimeoutId?: ReturnType<typeof setTimeout>;

  readonly tickerWebSocket = new TickerWebsocketV3(this.sendOnChannel);
  readonly orderBookWebSocket = new OrderBookV2WebSocket(this.sendOnChannel);
  readonly tradesWebSocketV2 = new TradesWebSocket(this.sendOnChannel);
  readonly klineWebSocket = new KlineWebSocket(this.sendOnChannel);
  readonly fIndexWebSocket = new FIndexWebSocket(this.sendOnChannel);
  /**
   * Pings go out on the `ping` channel, but this object receives what arrives on `heartbeat`.
   */
  readonly heartbeatWebSocket = new HeartbeatWebSocket(this.sendOnChannel);

  protected readonly tag = QuotationSocketManagerTAG;
  protected readonly stateName = 'exchange_websocket_v3';
  /**
   * The arrow functions look up each method when a message arrives, so they keep `this` and also
   * reach a method that a test has replaced.
   */
  protected readonly receivers = new Map<unknown, (data: unknown) => void>([
    [SubscribeEventType.heartbeat, (data) => this.heartbeatWebSocket.handleData(data)],
    [SubscribeEventType.ticker, (data) => this.tickerWebSocket.handleTickerData(data)],
    [SubscribeEventType.orderBook, (data) => this.orderBookWebSocket.handleOrderBookData(data)],
    [SubscribeEventType.trade, (data) => this.tradesWebSocketV2.handleTradeData(data)],
    [SubscribeEventType.kline, (data) => this.klineWebSocket.handleKlineData(data)],
    [SubscribeEventType.fIndex, (data) => this.fIndexWebSocket.handleData(data)],
  ]);

  constructor() {
    // Maximum milliseconds between two pings.
    super(15_000);
  }

  protected getUrl = () => hosts().webSocketHostV3;

  /**
   * Unlike version 2, this needs no earlier subscription to repeat, so a probe is always possible.
   */
  protected probeConnection() {
    this.heartbeatWebSocket.ping();
    // A response is expected, as the server answers each ping.
    return true;
  }

  override send(channel: SubscribeEventType, data: unknown, action?: string) {
    // Comes first, so that the time is taken before the message is handed over, even if the socket
    // isn't open yet.
    recordSendTime(channel);
    super.send(channel, data, action);
  }

  protected override onSubscribe(text: string) {
    getTradeDependencyInstance().log(LogLevel.LEVEL_INFO, this.tag, text);
  }

  override start(source: string) {
    // Reports only starts that can open a socket, not those in the background or with an existing
    // connection. The check must precede `super.start`, which may create the subscription.
    if (!this.appPaused && !this.subscription) PerfReport({ name: 'WSManagerWSStartV3' });
    super.start(source);
  }

  override onInitStateDone(socket: QuotationSocket) {
    // Only an opened connection resets the delay. After the next loss, the first attempt waits 100
    // ms again.
    this.reconnectCount = 1;
    super.onInitStateDone(socket);
  }

  protected override receive(message: string | QuotationMessage | undefined) {
    // Only parsed messages have a channel to measure. Other values are passed on without a record.
    if (typeof message === 'object') this.pushRecord(recordReceiveTime(message.channel));
    super.receive(message);
  }

  override close(code: CloseCode) {
    this.closeCodes.push(code);
    super.close(code);
  }

  override reconnect() {
    // Records the time since the last reconnection, and starts to measure the time until the next one.
    this.pushRecord(recordReceiveTime(RECONNECT));
    // Must follow the line above, which would otherwise measure from this new start time and lose
    // the previous one.
    recordSendTime(RECONNECT);
    super.reconnect();
  }

  protected override reconnectText() {
    return `url ${this.wsUrl}: reconnect websocket`;
  }

  /** In browsers, increases the delay with each attempt if the A/B test is on, as pages can stay open for days. */
  protected override startLater() {
    if (!isWebPlatform() || !getABTestConfig()?.[AB_TEST_TAG.ENABLE_WS_RECONNECT_INTERVAL]) {
      super.startLater();
      return;
    }
    // Leaves one pending start at most when reconnections follow each other quickly.
    clearTimeout(this.reconnectTimeoutId);
    // The first attempts wait 100, 200 and 300 ms. From the 50th on, the delay stays at 5000 ms.
    const delay = Math.min(100 * this.reconnectCount, maxReconnectDelay);
    this.reconnectTimeoutId = setTimeout(() => this.start('reconnect'), delay);
    // Counts scheduled attempts, including those that a newer one cancels.
    this.reconnectCount += 1;
  }

  report(event: string, text: string) {
    this.reportWith(event, text, `wsClientId: ${this.heartbeatWebSocket.wsClientId}, `);
  }

  /**
   * Accepts undefined, so callers can pass on the result of a measurement without checking it.
   * Copies the map and the list of the channel, and keeps the newest records: with 10 present, an
   * 11th removes the oldest.
   */
  pushRecord(record: ConnectionRecord | undefined) {
    if (!record) return;
    const records = new Map(this.connectionRecordCache.getData());
    records.set(record.channel, [...(records.get(record.channel) ?? []), record].slice(-maxRecords));
    this.connectionRecordCache.set(records);
    // A record that comes too early is still in the cache, and reaches subscribers with the next
    // update.
    if (Date.now() - this.pushRecordTime < minEmitInterval) return;
    this.pushRecordTime = Date.now();
    // Emits what the cache contains when the frame runs, including records added after this call.
    requestAnimationFrame(this.connectionRecordCache.emit);
  }

  getConnectionRecordObservable(): Observable<ConnectionRecordMap> {
    return this.connectionRecordCache.getSubject().pipe(
      catchError((error: unknown) => {
        getTradeDependencyInstance().log(LogLevel.LEVEL_WARNING, this.tag, String(error));
        return EMPTY;
      }),
    );
  }
}

import {
  catchError,
  concat,
  merge,
  Subject,
  type Subscription,
  switchMap,
  takeUntil,
  tap,
  throwError,
  timer,
} from 'rxjs';
import type { TickerWebsocket } from '@/market/ticker/TickerWebsocket';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { LogLevel } from '@/network/log/LogLevel';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { RuntimeStateManager, State } from '@/network/store/RuntimeStateManager';
import { SilenceWatch } from '@/network/stream/SilenceWatch';
import { isRecord, toText } from '@/network/values';
import { CloseCode } from './CloseCode';
import { createSocketSubject, type QuotationSocket } from './createSocketSubject';
import type { QuotationMessage } from './jsonDeserializer';
import { PerfReport } from './platform/PerfReport';
import { SafeJSON } from './platform/SafeJSON';
import { quotationDependency } from './quotationDependency';
import { safeReport } from './safeReport';
import type { SendOnChannel } from './SendOnChannel';
import { SubscribeEventType } from './SubscribeEventType';
import { recordConnectionUse, recordDelivery } from './useArePricesLive';

/** Milliseconds in the background after which the connection is closed. */
const backgroundDelay = 500;
/** Milliseconds that `reconnect` waits before it opens a new connection. */
const reconnectDelay = 100;
/** Milliseconds after which a socket that hasn't opened counts as failed. */
const openTimeout = 10_000;

/** A subscription to tickers of all pairs consists of one item without fields. */
const isForAllPairs = (data: unknown) =>
  Array.isArray(data) && data.length === 1 && isRecord(data[0]) && Object.keys(data[0]).length === 0;

const reportTickerSubscription = (data: unknown) => {
  PerfReport({ name: 'tickerSubChannel' });
  if (isForAllPairs(data)) PerfReport({ name: 'tickerSubAllChannel' });
};

/** Errors need special treatment, as `JSON.stringify` returns "{}" for them. */
const errorTextOf = (error: unknown) => toText(error instanceof Error ? { message: error.message } : error);

const failWith = (message: string) => throwError(() => new Error(message));

/**
 * Connection to a quotation server, which pushes live prices, order books and candles. Each kind of data has its own channel. The
 * last subscription of each channel is stored and repeated on each new socket, so that subscribers don't notice reconnections.
 *
 * `start` opens a socket, and a new one after each failure, until `close`. The app closes the connection in the background, and
 * starts it again in the foreground. If a socket stops delivering data without an error, `SilenceWatch` notices it and reconnects.
 *
 * `connectionState` only shows whether the socket is open. `recordDelivery` records for the views whether it delivers data: if a
 * connection stays "silent" for some seconds, they mark the prices as outdated. It is "delivering" if prices arrive, or if none
 * are expected.
 */
export abstract class QuotationConnection {
  /**
   * The app's subscription to the messages of all sockets, from `start` until `close`. Not to be confused with the subscriptions to
   * channels on the server, which are in `latestSubParamMap`.
   */
  subscription?: Subscription;
  webSocket?: QuotationSocket;
  wsUrl = '';
  /** `ING` while the socket is opening, `DONE` while it is open. */
  connectionState = State.UNKNOWN;
  /** The last subscription of each channel, as it was sent. */
  readonly latestSubParamMap = new Map<SubscribeEventType, string>();
  appPaused = false;
  /** Set by the first `start`. From then on, the connection is opened again when the app returns to the foreground. */
  isInUse = false;
  /** Timer that closes the connection in the background. */
  closeTimeoutId?: ReturnType<typeof setTimeout>;
  private pausedAt = 0;

  abstract readonly tickerWebSocket: TickerWebsocket;
  /** Handlers of pushes by channel. */
  protected abstract readonly receivers: ReadonlyMap<unknown, (data: unknown) => void>;
  /** `tag` is used in logs, `stateName` in `RuntimeStateManager`. */
  protected abstract readonly tag: string;
  protected abstract readonly stateName: string;

  protected readonly sendOnChannel: SendOnChannel = (channel, data, action) =>
    this.send(channel, data, action);
  private readonly silenceWatch: SilenceWatch;

  /** `probeInterval`: maximum milliseconds between two checks with `probeConnection`, even if messages arrive. */
  constructor(probeInterval?: number) {
    const sendPing = () => this.probeConnection();
    // No message has arrived for longer than usual. `onNoResponse` follows if the server doesn't respond to the ping either.
    const onUnusualSilence = (silentFor: number) => recordDelivery(this.stateName, 'silent', silentFor);
    const onNoResponse = () => {
      // Closes first, to report this reason. `reconnect` then only starts a new connection.
      this.close(CloseCode.ByHeartBeat);
      this.reconnect();
    };
    this.silenceWatch = new SilenceWatch({ sendPing, onUnusualSilence, onNoResponse }, probeInterval);
  }

  protected abstract getUrl(): string;
  /** Makes the server send a message, to verify the connection. Returns whether a response is expected. */
  protected abstract probeConnection(): boolean;
  abstract report(event: string, text: string): void;

  send(channel: SubscribeEventType, data: unknown, action = 'subscribe') {
    const text = JSON.stringify({ action, channel, data });
    const isReady = this.connectionState === State.DONE;
    if (action === 'subscribe') {
      this.latestSubParamMap.set(channel, text);
      recordConnectionUse(this.stateName, this.findSubscription() !== undefined);
      this.onSubscribe(text);
      if (isReady && channel === SubscribeEventType.ticker) reportTickerSubscription(data);
    }
    // `onInitStateDone` sends subscriptions that were made while the socket was opening.
    if (isReady) this.webSocket?.next(text);
  }

  /** Lets subclasses log subscriptions. */
  protected onSubscribe(_text: string) {}

  start(source?: string) {
    this.isInUse = true;
    if (this.appPaused) {
      this.log('start ignored, app paused');
      return;
    }
    const cause = source === undefined ? '' : `, source: ${source}`;
    const { connectionState: state } = this;
    if (this.subscription) {
      if (state !== State.DONE) this.log(`start ignored, but connectionState is ${state}`);
      this.report('ws_report_start_ignored', `websocket start ignored, connectionState is ${state}${cause}`);
      return;
    }
    this.report('ws_report_start', `websocket start${cause}`);
    recordDelivery(this.stateName, 'silent');
    this.subscription = requestWithRetry(() => this.connect(), { name: 'ExchangeWebSocket' }).subscribe({
      next: (message) => this.receive(message),
      error: (error: unknown) => this.report('ws_report_subscribe_error', errorTextOf(error)),
    });
  }

  /** Emits the messages of a new socket. Always ends with an error, even if the server closes it, so that `start` retries. */
  private connect() {
    const opened = new Subject<void>();
    const socket = this.createWebSocketSubject(() => {
      opened.next();
      this.onInitStateDone(socket);
    });
    this.webSocket = socket;
    this.setState(State.ING);
    return merge(
      concat(
        socket.pipe(catchError(() => failWith('The connection has failed'))),
        failWith('The server has ended the connection'),
      ),
      timer(openTimeout).pipe(
        takeUntil(opened),
        switchMap(() => failWith('The server does not answer')),
      ),
    ).pipe(tap({ error: () => this.leaveSocket(State.FAILED) }));
  }

  createWebSocketSubject(onOpen: () => void): QuotationSocket {
    this.wsUrl = this.getUrl();
    return createSocketSubject(this.wsUrl, onOpen);
  }

  /** Called when a socket has opened. Repeats the stored subscriptions. */
  onInitStateDone(socket: QuotationSocket) {
    this.setState(State.DONE);
    this.silenceWatch.start();
    // Without subscriptions to channels, the server sends nothing, so the silence is no problem.
    if (!this.findSubscription()) recordDelivery(this.stateName, 'delivering');
    for (const text of this.latestSubParamMap.values()) socket.next(text);
    const ticker = this.latestSubParamMap.get(SubscribeEventType.ticker);
    if (!ticker) return;
    reportTickerSubscription(SafeJSON.parse<{ data?: unknown }>(ticker, {}).data);
  }

  /**
   * Returns the message of any channel that is still subscribed to. Each message has a list of the pairs to receive, and an empty
   * list ends the subscription.
   */
  protected findSubscription = () =>
    [...this.latestSubParamMap.values()].find((text) => !text.endsWith('"data":[]}'));

  protected receive(message: string | QuotationMessage | undefined) {
    this.silenceWatch.onMessage();
    recordDelivery(this.stateName, 'delivering');
    if (!isRecord(message)) return;
    try {
      this.receivers.get(message.channel)?.(message.data);
    } catch (error) {
      this.report('ws_report_received_handle_error', errorTextOf(error));
      this.log(`parse data error: ${toText(message)}`);
    }
  }

  onAppStateChanged(isPaused: boolean) {
    this.appPaused = isPaused;
    this.log(`onAppStateChanged ${isPaused ? 'background' : 'foreground'}`);
    clearTimeout(this.closeTimeoutId);
    if (isPaused) this.onBackground();
    else this.onForeground();
  }

  private onBackground() {
    this.tickerWebSocket.onAppPause();
    this.pausedAt = Date.now();
    this.closeTimeoutId = setTimeout(() => this.closeInBackground(), backgroundDelay);
  }

  private onForeground() {
    // Phones suspend timers in the background, so the one that closes the connection may be overdue.
    const isClosePending = this.closeTimeoutId !== undefined;
    const isOverdue = Date.now() - this.pausedAt > backgroundDelay;
    if (isClosePending && isOverdue) this.closeInBackground();
    this.closeTimeoutId = undefined;
    if (this.isInUse) this.start('appStateChanged');
  }

  private closeInBackground() {
    this.log(`app paused ${backgroundDelay}ms, close websocket, current appPaused:${this.appPaused}`);
    this.closeTimeoutId = undefined;
    this.close(CloseCode.ByPaused);
    // No prices are expected in the background, so views must not mark them as outdated.
    recordDelivery(this.stateName, 'delivering');
  }

  close(code: CloseCode) {
    this.report('ws_report_manual_close', `websocket manual close, closeCode: ${code}`);
    if (!this.subscription) return;
    this.report('ws_report_manual_close_exist', `exist websocket manual close, closeCode: ${code}`);
    this.log(`close websocket: ${this.wsUrl}`);
    this.subscription.unsubscribe();
    this.subscription = undefined;
    this.leaveSocket(State.UNKNOWN);
  }

  reconnect() {
    this.report('ws_report_reconnect_error', 'reconnect websocket');
    this.log(this.reconnectText());
    this.close(CloseCode.ByReconnect);
    this.startLater();
  }

  protected reconnectText() {
    return 'reconnect websocket';
  }

  protected startLater() {
    setTimeout(() => this.start('reconnect'), reconnectDelay);
  }

  protected log(text: string) {
    getTradeDependencyInstance().log(LogLevel.LEVEL_INFO, this.tag, `${Date.now()} ${text}`);
  }

  /** Logs and reports an event, with details of the connection. */
  protected reportWith(event: string, text: string, connection: string) {
    const network = quotationDependency.getNetworkInformation?.() ?? '';
    const msg = `${Date.now()} ${text}, url: ${this.wsUrl}, ${connection}${network}`;
    getTradeDependencyInstance().log(LogLevel.LEVEL_INFO, this.tag, msg);
    safeReport(event, { msg });
  }

  private leaveSocket(state: State) {
    this.webSocket = undefined;
    recordDelivery(this.stateName, 'silent');
    this.silenceWatch.stop();
    this.setState(state);
  }

  private setState(state: State) {
    this.connectionState = state;
    RuntimeStateManager.shared.put(this.stateName, state, this.wsUrl);
  }
}

import {
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  NEVER,
  Observable,
  share,
  Subject,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { webSocket } from 'rxjs/webSocket';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { SilenceWatch } from '@/network/stream/SilenceWatch';
import { isRecord } from '@/network/values';

export interface StreamMessage {
  channel: string;
  data?: unknown;
  /** One more with each message of the user. */
  seq?: number;
}

/** Milliseconds for a connection to come about. */
const openTimeout = 10_000;

const readMessage = ({ data }: MessageEvent): StreamMessage | undefined => {
  try {
    const message: unknown = JSON.parse(String(data));
    return isRecord(message) && typeof message.channel === 'string'
      ? { ...message, channel: message.channel }
      : undefined;
  } catch {
    return undefined;
  }
};

/** The messages of one connection. However it ends, it ends as a failure, and so does a server that falls silent. */
const connect = (url: string) =>
  new Observable<StreamMessage>((subscriber) => {
    const fail = (reason: string) => subscriber.error(new Error(reason));
    const watch = new SilenceWatch({
      ask: () => {
        socket.next({ channel: 'ping' });
        return true;
      },
      onQuiet: () => {},
      onSilence: () => fail('The server is silent'),
    });
    const opening = setTimeout(() => fail('The server does not answer'), openTimeout);
    const socket = webSocket<StreamMessage | undefined>({
      url,
      deserializer: readMessage,
      openObserver: {
        next: () => {
          clearTimeout(opening);
          watch.start();
        },
      },
    });
    const listening = socket.subscribe({
      next: (message) => {
        watch.onMessage();
        if (message) subscriber.next(message);
      },
      error: (error: unknown) => subscriber.error(error),
      complete: () => fail('The server has ended the connection'),
    });
    return () => {
      clearTimeout(opening);
      watch.stop();
      listening.unsubscribe();
    };
  });

const missed = new Subject<void>();

/** Something may have changed unheard: whoever shows a list reads it again. */
export const streamMissed$ = missed.asObservable();

/** Milliseconds within which the first connection stands: whoever listens has read its lists no earlier. */
const promptOpening = 1000;

/** Notices gaps: before the line stood, while it was down, or in what a bad one has swallowed. */
const noticeGaps = () => {
  const start = Date.now();
  let last: number | undefined;
  return ({ channel, seq }: StreamMessage) => {
    if (seq === undefined) return;
    const isFirst = last === undefined;
    const expected = channel === 'pong' ? last : (last ?? seq - 1) + 1;
    if (isFirst ? Date.now() - start > promptOpening : seq !== expected) missed.next();
    last = seq;
  };
};

const open = () =>
  getTradeDependencyInstance()
    .getAccessToken()
    .pipe(
      take(1),
      switchMap((token) => {
        if (!token) return EMPTY;
        const { TRADE_ORDERS } = getTradeDependencyInstance().getRunTimeHost();
        return connect(`${TRADE_ORDERS}/stream?tk=${encodeURIComponent(token)}`);
      }),
    );

const messagesOfUser = () =>
  defer(() => requestWithRetry(open, { name: 'AccountStream' }).pipe(tap(noticeGaps())));

/**
 * What the exchange tells the signed-in user: orders, bots, balances, deposits. One connection for everybody, open while
 * somebody listens, alive again after every end, and another one for each user.
 */
export const accountStream$: Observable<StreamMessage> = defer(() =>
  getTradeDependencyInstance().registerUserId(),
).pipe(
  distinctUntilChanged(),
  switchMap((userId) => (userId ? messagesOfUser() : NEVER)),
  filter(({ channel }) => channel !== 'pong'),
  share(),
);

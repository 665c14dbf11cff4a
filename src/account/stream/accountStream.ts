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
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isRecord } from '@/network/values';

export interface StreamMessage {
  channel: string;
  data?: unknown;
  /** One more with each message of the user. */
  seq?: number;
}

const askForLifeEvery = 10_000;
const patience = 5000;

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
    const socket = webSocket<StreamMessage | undefined>({ url, deserializer: readMessage });
    let deadline: ReturnType<typeof setTimeout> | undefined;
    const askForLife = () => {
      socket.next({ channel: 'ping' });
      deadline ??= setTimeout(() => subscriber.error(new Error('The server is silent')), patience);
    };
    const timer = setInterval(askForLife, askForLifeEvery);
    const listening = socket.subscribe({
      next: (message) => {
        clearTimeout(deadline);
        deadline = undefined;
        if (message) subscriber.next(message);
      },
      error: (error: unknown) => subscriber.error(error),
      complete: () => subscriber.error(new Error('The server has ended the connection')),
    });
    // Phones keep the connections of an app in the background only for a while.
    const returning = getTradeDependencyInstance()
      .appState.pipe(filter((state) => state === AppState.enterToForeground))
      .subscribe(askForLife);
    return () => {
      clearInterval(timer);
      clearTimeout(deadline);
      returning.unsubscribe();
      listening.unsubscribe();
    };
  });

const missed = new Subject<void>();

/** Something may have changed unheard: whoever shows a list reads it again. */
export const streamMissed$ = missed.asObservable();

/** Notices gaps: while the line was down, or in what a bad one has swallowed. */
const noticeGaps = () => {
  let last: number | undefined;
  return ({ channel, seq }: StreamMessage) => {
    if (seq === undefined) return;
    const expected = channel === 'pong' ? last : (last ?? seq - 1) + 1;
    if (last !== undefined && seq !== expected) missed.next();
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

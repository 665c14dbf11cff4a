import {
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  NEVER,
  type Observable,
  share,
  Subject,
  switchMap,
  take,
  tap,
} from 'rxjs';
import { countOf, type Data } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { hosts } from '@/network/request/ask';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { connect } from './connect';

export interface StreamMessage {
  channel: string;
  data?: unknown;
  /** One more with each message of the user. */
  seq?: number;
}

const botChannel = 'hm_order';

const missed = new Subject<void>();

/** Something may have changed unheard: whoever shows a list reads it again. */
export const missedUpdates$ = missed.asObservable();

let isHeard = false;

/** Whether the common line is at work. While it isn't, nothing but questions tells what has changed. */
export const isStreamConnected = (): boolean => isHeard;

/** Milliseconds within which the first connection stands: whoever listens has read its lists no earlier. */
const promptOpening = 1000;

/**
 * Notices gaps: before the line stood, while it was down, or in what a bad one has swallowed. Where messages aren't counted,
 * each new opening may follow one.
 */
const noticeGaps = () => {
  const start = Date.now();
  let last: number | undefined;
  return {
    onOpen: () => {
      if (last === undefined && Date.now() - start > promptOpening) missed.next();
    },
    onMessage: ({ channel, seq }: StreamMessage) => {
      if (seq === undefined) return;
      if (last !== undefined && seq !== (channel === 'pong' ? last : last + 1)) missed.next();
      last = seq;
    },
  };
};

/** A line of the signed-in user, with a new connection after each end. */
const stay = (path: string, line: Omit<Parameters<typeof connect>[0], 'url'>) =>
  requestWithRetry(
    () =>
      getTradeDependencyInstance()
        .getAccessToken()
        .pipe(
          take(1),
          switchMap((token) => {
            if (!token) return EMPTY;
            const { TRADE_ORDERS } = hosts();
            return connect({ ...line, url: `${TRADE_ORDERS}/${path}?tk=${encodeURIComponent(token)}` });
          }),
        ),
    { name: `AccountStream/${path}` },
  );

const readMessage = ({ channel, data, seq }: Data): StreamMessage[] =>
  typeof channel === 'string' ? [{ channel, data, seq: countOf(seq) }] : [];

/**
 * Bots have a line of their own, on which each message is one bot. While that is heard, what the common line tells of
 * them is known already.
 */
const messagesOfUser = () =>
  defer(() => {
    const start = Date.now();
    const gaps = noticeGaps();
    let isBotLineHeard = false;
    const common = stay('stream', {
      ping: { channel: 'ping' },
      // A bad network may have silenced the other line, too.
      onOpen: () => {
        isBotLineHeard = false;
        gaps.onOpen();
      },
      onEnd: () => {
        isHeard = false;
      },
    });
    const bots = stay('orders', {
      onOpen: () => {
        if (Date.now() - start > promptOpening) missed.next();
      },
    });
    return merge(
      common.pipe(
        mergeMap(readMessage),
        tap((message) => {
          isHeard = true;
          gaps.onMessage(message);
        }),
        filter(({ channel }) => channel !== botChannel || !isBotLineHeard),
      ),
      bots.pipe(
        map((data): StreamMessage => {
          isBotLineHeard = true;
          return { channel: botChannel, data };
        }),
      ),
    );
  });

/**
 * What the exchange tells the signed-in user: orders, bots, balances, deposits. Everybody shares the same lines, which are
 * open while somebody listens, alive again after every end, and new for each user.
 */
export const accountStream$: Observable<StreamMessage> = defer(() =>
  getTradeDependencyInstance().registerUserId(),
).pipe(
  distinctUntilChanged(),
  switchMap((userId) => (userId ? messagesOfUser() : NEVER)),
  filter(({ channel }) => channel !== 'pong'),
  share(),
);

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
import { type Data, toOptionalNumber } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { hosts } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { connect, openTimeout } from './connect';

export interface StreamMessage {
  channel: string;
  data?: unknown;
  /** Sequence number of the user's messages. */
  seq?: number;
}

const botChannel = 'hm_order';

const missedUpdates = new Subject<void>();

/** Updates may have been missed: reload lists. */
export const missedUpdates$ = missedUpdates.asObservable();

/** The common connection (see `messagesOfUser`) has delivered a message since it opened. */
let isConnected = false;

/** Whether the server sends updates at present. Otherwise, poll for changes. */
export const isStreamConnected = (): boolean => isConnected;

/**
 * Milliseconds. Pages load their lists while the stream connects. If the connection takes longer than this, updates between the two
 * may be missing, so the lists are loaded again.
 */
const maxOpeningTime = 1000;

/**
 * Detects missed updates: before the first connection, while disconnected, or by a gap in the sequence numbers. Without sequence
 * numbers, each reconnection counts as a gap.
 */
const createGapDetector = () => {
  const startTime = Date.now();
  let lastSeq: number | undefined;
  return {
    onOpen: () => {
      // Without an earlier number, `onMessage` can't detect a gap.
      if (lastSeq === undefined && Date.now() - startTime > maxOpeningTime) missedUpdates.next();
    },
    onMessage: ({ channel, seq }: StreamMessage) => {
      if (seq === undefined) return;
      if (lastSeq !== undefined) {
        // A "pong" repeats the last number.
        const expectedSeq = channel === 'pong' ? lastSeq : lastSeq + 1;
        if (seq !== expectedSeq) missedUpdates.next();
      }
      lastSeq = seq;
    },
  };
};

/** Connects as the signed-in user. Reconnects after each end, as `connect` always ends with an error. */
const keepConnected = (path: string, options: Omit<Parameters<typeof connect>[0], 'url'>) =>
  requestWithRetry(
    () =>
      getTradeDependencyInstance()
        .getAccessToken()
        .pipe(
          take(1),
          switchMap((token) => {
            if (!token) return EMPTY;
            const { TRADE_ORDERS } = hosts();
            return connect({ ...options, url: `${TRADE_ORDERS}/${path}?tk=${encodeURIComponent(token)}` });
          }),
        ),
    // The delay before reconnecting grows until a connection succeeds, usually by its first message. The connection for bots can be
    // silent for hours, so one that has lasted for this time also counts. Attempts that never open end after `openTimeout`.
    { name: `AccountStream/${path}`, successAfter: 2 * openTimeout },
  );

const readMessage = ({ channel, data, seq }: Data): StreamMessage[] =>
  typeof channel === 'string' ? [{ channel, data, seq: toOptionalNumber(seq) }] : [];

/**
 * Merges two connections: a common one for all updates, and one for bots, with one bot per message. Once the latter has sent a
 * message, bot messages of the common one are skipped as duplicates, until the common one reconnects.
 */
const messagesOfUser = () =>
  defer(() => {
    const startTime = Date.now();
    const gapDetector = createGapDetector();
    let isBotStreamActive = false;
    const commonStream = keepConnected('stream', {
      ping: { channel: 'ping' },
      // A network problem may have interrupted the connection for bots, too.
      onOpen: () => {
        isBotStreamActive = false;
        gapDetector.onOpen();
      },
      onEnd: () => {
        isConnected = false;
      },
    });
    const botStream = keepConnected('orders', {
      // Its messages have no sequence numbers, so each reconnection may have missed some.
      onOpen: () => {
        if (Date.now() - startTime > maxOpeningTime) missedUpdates.next();
      },
      onEnd: () => {
        isBotStreamActive = false;
      },
    });
    return merge(
      commonStream.pipe(
        mergeMap(readMessage),
        tap((message) => {
          isConnected = true;
          gapDetector.onMessage(message);
        }),
        filter(({ channel }) => channel !== botChannel || !isBotStreamActive),
      ),
      botStream.pipe(
        map((data): StreamMessage => {
          isBotStreamActive = true;
          return { channel: botChannel, data };
        }),
      ),
    );
  });

/**
 * Updates for the signed-in user: orders, bots, balances, deposits. All subscribers share the connections, which are closed
 * without subscribers and replaced when the user changes.
 */
export const accountStream$: Observable<StreamMessage> = defer(() =>
  getTradeDependencyInstance().registerUserId(),
).pipe(
  distinctUntilChanged(),
  switchMap((userId) => (userId ? messagesOfUser() : NEVER)),
  filter(({ channel }) => channel !== 'pong'),
  share(),
);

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
import { createGapDetector } from './gapDetector';

export interface StreamMessage {
  channel: string;
  data?: unknown;
  /** Sequence number of the user's messages. */
  seq?: number;
}

const botChannel = 'hm_order';

/**
 * Milliseconds after which a connection counts as successful without a message, as the one for bots can be silent for hours. Longer
 * than `openTimeout`, so that attempts that never open count as failed.
 */
const successAfter = 2 * openTimeout;

const missedUpdates = new Subject<void>();

/** Updates may have been missed: reload lists. */
export const missedUpdates$ = missedUpdates.asObservable();

/** The common connection (see `messagesOfUser`) has delivered a message since it opened. */
let isConnected = false;

/** Whether the server sends updates at present. Otherwise, poll for changes. */
export const isStreamConnected = (): boolean => isConnected;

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
    { name: `AccountStream/${path}`, successAfter },
  );

const readMessage = ({ channel, data, seq }: Data): StreamMessage[] =>
  typeof channel === 'string' ? [{ channel, data, seq: toOptionalNumber(seq) }] : [];

/**
 * Merges two connections: a common one for all updates, and one for bots, with one bot per message. Once the latter has sent a
 * message, bot messages of the common one are skipped as duplicates, until one of the two is interrupted.
 */
const messagesOfUser = () =>
  defer(() => {
    const gapDetector = createGapDetector(() => missedUpdates.next());
    /** Both connections send messages about bots. */
    let areBotsReceivedTwice = false;
    const commonStream = keepConnected('stream', {
      ping: { channel: 'ping' },
      onOpen: () => {
        // If this connection was interrupted, the one for bots may be, too.
        areBotsReceivedTwice = false;
        gapDetector.onCommonOpen();
      },
      onEnd: () => {
        isConnected = false;
      },
    }).pipe(
      mergeMap(readMessage),
      tap((message) => {
        isConnected = true;
        gapDetector.onCommonMessage(message);
      }),
      filter(({ channel }) => channel !== botChannel || !areBotsReceivedTwice),
    );
    const botStream = keepConnected('orders', {
      onOpen: gapDetector.onBotsOpen,
      onEnd: () => {
        areBotsReceivedTwice = false;
      },
    }).pipe(
      map((data): StreamMessage => {
        areBotsReceivedTwice = true;
        return { channel: botChannel, data };
      }),
    );
    return merge(commonStream, botStream);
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

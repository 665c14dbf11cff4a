import { useEffect, useSyncExternalStore } from 'react';
import { auditTime, defer, filter, finalize, map, merge, type Observable, share, Subject, tap } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { convertToExchangeOrder, convertUnknownBot } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { queries } from '@/network/query/queries';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { botIdOfPush, botPushes } from './pushedBots';
import { removableFields } from './removableFields';

type Listener = () => void;

/** Store of the user's bots by id. Lists contain only ids, so that a change of one bot updates only the views that show it. */
const createBotOrders = () => {
  const orders = new Map<string, ExchangeOrder>();
  const listeners = new Map<string, Set<Listener>>();
  const pushes = new Subject<ExchangeOrder>();

  const set = (order: ExchangeOrder) => {
    orders.set(order.id, order);
    for (const listener of listeners.get(order.id) ?? []) listener();
  };
  const put = (answered: readonly ExchangeOrder[]) => {
    for (const order of answered) set(order);
  };
  const take = (pushed: ExchangeOrder) => {
    const known = orders.get(pushed.id);
    if (!known) return set(pushed);
    const record = mergeUpdate(known.originOrderData, pushed.originOrderData, removableFields);
    const newer = convertToExchangeOrder(record) ?? convertUnknownBot(record);
    if (newer) set(newer);
  };
  return {
    get: (id: string) => orders.get(id),
    /** Whether no known bot has started later. */
    isLatest: ({ timestamp }: ExchangeOrder) =>
      timestamp > 0 && ![...orders.values()].some((order) => order.timestamp > timestamp),
    put,
    /**
     * Stores the bots of a response: `botOrders.ask(queryAllBotOrdersV5(filter))`. Push messages received in the meantime are
     * newer and are applied afterwards. The response is dropped if the user has changed.
     */
    ask: <Answer extends { orders: readonly ExchangeOrder[] }>(request: Observable<Answer>) =>
      defer(() => {
        const session = getSessionNumber();
        const meanwhile: ExchangeOrder[] = [];
        const listening = pushes.subscribe((pushed) => meanwhile.push(pushed));
        return request.pipe(
          tap(({ orders: answered }) => {
            if (session !== getSessionNumber()) return;
            put(answered);
            for (const pushed of meanwhile) take(pushed);
          }),
          finalize(() => listening.unsubscribe()),
        );
      }),
    /** Applies a push message, which can contain only the changed fields. */
    apply: (pushed: ExchangeOrder) => {
      pushes.next(pushed);
      take(pushed);
    },
    follow: (id: string, listener: Listener): Listener => {
      const followers = listeners.get(id) ?? new Set();
      listeners.set(id, followers.add(listener));
      return () => {
        followers.delete(listener);
        if (!followers.size) listeners.delete(id);
      };
    },
    clear: () => {
      orders.clear();
      for (const followers of listeners.values()) for (const listener of followers) listener();
    },
  };
};
export const botOrders = createBotOrders();
userChange$.subscribe(botOrders.clear);

/** Cache key prefix of all queries whose results are stored in `botOrders`. */
export const botQueryKey = ['bots'] as const;

/** Number of running batches, during which the lists aren't refreshed. */
let batches = 0;
const refreshRequests = new Subject<void>();
// Limited, as the change, its push message and the card all request a refresh.
refreshRequests
  .pipe(
    auditTime(300),
    filter(() => batches === 0),
  )
  .subscribe(() => void queries.refresh(botQueryKey));
/** Reloads the displayed bots. Several calls within a short time cause one refresh. */
export const refreshBots = () => refreshRequests.next();
/** Runs several changes and refreshes the bots once afterwards. */
export const refreshAfter = async <Done>(changeAll: () => Promise<Done>): Promise<Done> => {
  batches += 1;
  try {
    return await changeAll();
  } finally {
    batches -= 1;
    refreshBots();
  }
};

/** Required fields of a record. If a push message omits them, they are unchanged. */
const requiredFields = new Set(['hm_order_type', 'hm_order_data']);
const isTold = (value: unknown) => Boolean(value) && !(isRecord(value) && Object.keys(value).length === 0);

/** Unknown bots with incomplete push messages, for which the lists were refreshed. */
const searchedIds = new Set<string>();
userChange$.subscribe(() => searchedIds.clear());
/** Refreshes the lists once for a bot that may be new. If it is still missing, it is on a page that isn't loaded. */
const refreshForUnknown = (id: string) => {
  if (searchedIds.has(id)) return;
  searchedIds.add(id);
  refreshBots();
};

/** Converts a push message. An incomplete one is merged with the known bot. */
const pushedBot = (record: Data): ExchangeOrder | undefined => {
  const whole = convertToExchangeOrder(record);
  if (whole) return whole;
  const id = botIdOfPush(record);
  const known = id === undefined ? undefined : botOrders.get(id);
  if (!known) {
    if (id !== undefined) refreshForUnknown(id);
    return undefined;
  }
  // Load the missing data.
  if (!isTold(record.hm_order_data)) refreshBots();
  const told = Object.entries(record).filter(([name, value]) => !requiredFields.has(name) || isTold(value));
  return { ...known, originOrderData: Object.fromEntries(told) };
};

/**
 * Applies a push message. Returns whether the bot was started or closed, which moves it to another list. Unknown older bots are
 * on pages that aren't loaded.
 */
const applyAndCheckMove = (pushed: ExchangeOrder): boolean => {
  const known = botOrders.get(pushed.id);
  const isNew = !known && pushed.isRunning && botOrders.isLatest(pushed);
  botOrders.apply(pushed);
  return isNew || (known !== undefined && known.isRunning !== botOrders.get(pushed.id)?.isRunning);
};
const moves = botPushes().pipe(
  map(pushedBot),
  filter((pushed) => pushed !== undefined),
  filter(applyAndCheckMove),
);
/** Refreshes the lists after missed push messages, which aren't repeated. */
const listChanges = merge(moves, missedUpdates$).pipe(tap(refreshBots), share());

/** Keeps the bots up to date while a view is visible. */
export const useLiveBots = () => {
  useEffect(() => {
    const following = listChanges.subscribe();
    return () => following.unsubscribe();
  }, []);
};

/** One bot. The view is rendered only if this bot changes. */
export const useBotOrder = (id: string): ExchangeOrder | undefined =>
  useSyncExternalStore(
    (listener) => botOrders.follow(id, listener),
    () => botOrders.get(id),
  );

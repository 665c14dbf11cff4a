import { useSyncExternalStore } from 'react';
import { auditTime, defer, filter, finalize, type Observable, Subject, tap } from 'rxjs';
import { convertToExchangeOrder, convertUnknownBot } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { queries } from '@/network/query/queries';
import { getSessionNumber, userChange$ } from '@/network/user/userChange';
import { removableFields } from './removableFields';

// The latest records of the user's bots. `botOrders` stores them from responses and push messages, `refreshBots` requests them
// again after a change, and `useBotOrder` returns one of them to a view.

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
  const put = (loadedBots: readonly ExchangeOrder[]) => {
    for (const order of loadedBots) set(order);
  };
  /** Merges the server's record (`originOrderData`), of which a push message can contain only a part, and converts it again. */
  const mergePush = (pushed: ExchangeOrder) => {
    const knownBot = orders.get(pushed.id);
    if (!knownBot) return set(pushed);
    const record = mergeUpdate(knownBot.originOrderData, pushed.originOrderData, removableFields);
    const updatedBot = convertToExchangeOrder(record) ?? convertUnknownBot(record);
    if (updatedBot) set(updatedBot);
  };
  const apply = (pushed: ExchangeOrder) => {
    pushes.next(pushed);
    mergePush(pushed);
  };
  return {
    get: (id: string) => orders.get(id),
    /** Whether no known bot has started later. */
    isLatest: ({ timestamp }: ExchangeOrder) =>
      timestamp > 0 && ![...orders.values()].some((order) => order.timestamp > timestamp),
    put,
    /**
     * Stores the bots of a response: `botOrders.storeFrom(queryAllBotOrdersV5(filter))`. Push messages received in the meantime are
     * newer and are applied afterwards. The response is dropped if the user has changed.
     */
    storeFrom: <Response extends { orders: readonly ExchangeOrder[] }>(request: Observable<Response>) =>
      defer(() => {
        const session = getSessionNumber();
        const pendingPushes: ExchangeOrder[] = [];
        const pushSubscription = pushes.subscribe((pushed) => pendingPushes.push(pushed));
        return request.pipe(
          tap(({ orders: loadedBots }) => {
            if (session !== getSessionNumber()) return;
            put(loadedBots);
            for (const pushed of pendingPushes) mergePush(pushed);
          }),
          finalize(() => pushSubscription.unsubscribe()),
        );
      }),
    /** Applies a push message, which can contain only the changed fields. */
    apply,
    /** Applies received fields of a bot's record. All others stay the same. */
    applyFields: (knownBot: ExchangeOrder, originOrderData: Data) => apply({ ...knownBot, originOrderData }),
    /** Calls the listener after each change of the bot. Returns a function that unsubscribes it. */
    follow: (id: string, listener: Listener): Listener => {
      const botListeners = listeners.get(id) ?? new Set();
      listeners.set(id, botListeners.add(listener));
      return () => {
        botListeners.delete(listener);
        if (!botListeners.size) listeners.delete(id);
      };
    },
    clear: () => {
      orders.clear();
      for (const botListeners of listeners.values()) for (const listener of botListeners) listener();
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
export const refreshAfter = async <Result>(changeAll: () => Promise<Result>): Promise<Result> => {
  batches += 1;
  try {
    return await changeAll();
  } finally {
    batches -= 1;
    refreshBots();
  }
};

/** One bot. The view is rendered only if this bot changes. */
export const useBotOrder = (id: string): ExchangeOrder | undefined =>
  useSyncExternalStore(
    (listener) => botOrders.follow(id, listener),
    () => botOrders.get(id),
  );

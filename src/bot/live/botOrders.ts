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
  const put = (loadedBots: readonly ExchangeOrder[]) => {
    for (const order of loadedBots) set(order);
  };
  /** Merges only `originOrderData`, which can be incomplete in a push message, and converts the result again. */
  const mergePush = (pushed: ExchangeOrder) => {
    const knownBot = orders.get(pushed.id);
    if (!knownBot) return set(pushed);
    const record = mergeUpdate(knownBot.originOrderData, pushed.originOrderData, removableFields);
    const updatedBot = convertToExchangeOrder(record) ?? convertUnknownBot(record);
    if (updatedBot) set(updatedBot);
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
    ask: <Response extends { orders: readonly ExchangeOrder[] }>(request: Observable<Response>) =>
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
    apply: (pushed: ExchangeOrder) => {
      pushes.next(pushed);
      mergePush(pushed);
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
export const refreshAfter = async <Result>(changeAll: () => Promise<Result>): Promise<Result> => {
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
const hasValue = (value: unknown) => Boolean(value) && !(isRecord(value) && Object.keys(value).length === 0);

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
  const completeBot = convertToExchangeOrder(record);
  if (completeBot) return completeBot;
  const id = botIdOfPush(record);
  const knownBot = id === undefined ? undefined : botOrders.get(id);
  if (!knownBot) {
    if (id !== undefined) refreshForUnknown(id);
    return undefined;
  }
  // Load the missing data.
  if (!hasValue(record.hm_order_data)) refreshBots();
  const receivedFields = Object.entries(record).filter(
    ([name, value]) => !requiredFields.has(name) || hasValue(value),
  );
  // The other fields are only required by the type: `mergePush` ignores them.
  return { ...knownBot, originOrderData: Object.fromEntries(receivedFields) };
};

/**
 * Applies a push message. Returns whether the bot was started or closed, which moves it to another list. Unknown older bots are
 * on pages that aren't loaded.
 */
const applyAndCheckMove = (pushed: ExchangeOrder): boolean => {
  const knownBot = botOrders.get(pushed.id);
  const isNew = !knownBot && pushed.isRunning && botOrders.isLatest(pushed);
  botOrders.apply(pushed);
  return isNew || (knownBot !== undefined && knownBot.isRunning !== botOrders.get(pushed.id)?.isRunning);
};
const moves = botPushes().pipe(
  map(pushedBot),
  filter((pushed) => pushed !== undefined),
  filter(applyAndCheckMove),
);
/** Refreshes the lists after a bot has started or closed, and after missed push messages, which aren't repeated. */
const listChanges = merge(moves, missedUpdates$).pipe(tap(refreshBots), share());

/** Keeps the bots up to date while a view is visible. */
export const useLiveBots = () => {
  useEffect(() => {
    const subscription = listChanges.subscribe();
    return () => subscription.unsubscribe();
  }, []);
};

/** One bot. The view is rendered only if this bot changes. */
export const useBotOrder = (id: string): ExchangeOrder | undefined =>
  useSyncExternalStore(
    (listener) => botOrders.follow(id, listener),
    () => botOrders.get(id),
  );

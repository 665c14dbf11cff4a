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
import { botPushes, pushedId } from './pushedBots';
import { takenBack } from './takenBack';

type Listener = () => void;

/** The user's bots by id. Lists hold ids only: a change of one bot is told to its own readers, and to nobody else. */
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
    const record = mergeUpdate(known.originOrderData, pushed.originOrderData, takenBack);
    const newer = convertToExchangeOrder(record) ?? convertUnknownBot(record);
    if (newer) set(newer);
  };
  return {
    get: (id: string) => orders.get(id),
    /** Whether none is known that has begun later. */
    isLatest: ({ timestamp }: ExchangeOrder) =>
      timestamp > 0 && ![...orders.values()].some((order) => order.timestamp > timestamp),
    put,
    /**
     * Asks for bots, and keeps those of the answer: `botOrders.ask(queryAllBotOrdersV5(filter))`. What is pushed while the
     * answer is on its way is newer than it, and an answer for a user who has signed out is dropped.
     */
    ask: <Answer extends { orders: readonly ExchangeOrder[] }>(request: Observable<Answer>) =>
      defer(() => {
        const turn = getSessionNumber();
        const meanwhile: ExchangeOrder[] = [];
        const listening = pushes.subscribe((pushed) => meanwhile.push(pushed));
        return request.pipe(
          tap(({ orders: answered }) => {
            if (turn !== getSessionNumber()) return;
            put(answered);
            for (const pushed of meanwhile) take(pushed);
          }),
          finalize(() => listening.unsubscribe()),
        );
      }),
    /** Takes a push, which may tell changed fields only. One for an unknown bot is a bot of its own. */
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

/** With what the keys of all questions begin whose answers go into `botOrders`: lists of bots, and single ones. */
export const botQuestions = ['bots'] as const;

/** Single changes that belong together are under way. */
let batches = 0;
const wishes = new Subject<void>();
// The change itself, its push and its card all ask for it.
wishes
  .pipe(
    auditTime(300),
    filter(() => batches === 0),
  )
  .subscribe(() => void queries.refresh(botQuestions));
/** Reads the bots anew that are shown: once for all that has changed at a time. */
export const refreshBots = () => wishes.next();
/** Changes several bots: they are read anew after the last. */
export const refreshAfter = async <Done>(changeAll: () => Promise<Done>): Promise<Done> => {
  batches += 1;
  try {
    return await changeAll();
  } finally {
    batches -= 1;
    refreshBots();
  }
};

/** What a bot can't be read without. A push that doesn't tell it says nothing about it. */
const needed = new Set(['hm_order_type', 'hm_order_data']);
const isTold = (value: unknown) => Boolean(value) && !(isRecord(value) && Object.keys(value).length === 0);

/** Bots of which pushes told too little, while nothing else was known of them. */
const lookedFor = new Set<string>();
userChange$.subscribe(() => lookedFor.clear());
/** Such a bot may have just been started. One that the lists don't tell then stands on a page that nobody has asked for. */
const lookFor = (id: string) => {
  if (lookedFor.has(id)) return;
  lookedFor.add(id);
  refreshBots();
};

/** The bot that a push is about. One that tells only a part of it is understood by what is known already. */
const pushedBot = (record: Data): ExchangeOrder | undefined => {
  const whole = convertToExchangeOrder(record);
  if (whole) return whole;
  const id = pushedId(record);
  const known = id === undefined ? undefined : botOrders.get(id);
  if (!known) {
    if (id !== undefined) lookFor(id);
    return undefined;
  }
  // How the bot stands by now isn't in it.
  if (!isTold(record.hm_order_data)) refreshBots();
  const told = Object.entries(record).filter(([name, value]) => !needed.has(name) || isTold(value));
  return { ...known, originOrderData: Object.fromEntries(told) };
};

/**
 * Takes a push; tells whether its bot has ended by it, runs again, or has just been started, on another phone maybe. Older
 * ones that aren't known stand on pages of a list that nobody has asked for.
 */
const hasMoved = (pushed: ExchangeOrder): boolean => {
  const known = botOrders.get(pushed.id);
  const isNew = !known && pushed.isRunning && botOrders.isLatest(pushed);
  botOrders.apply(pushed);
  return isNew || (known !== undefined && known.isRunning !== botOrders.get(pushed.id)?.isRunning);
};
/** Then it stands in another list. */
const moves = botPushes().pipe(
  map(pushedBot),
  filter((pushed) => pushed !== undefined),
  filter(hasMoved),
);
/** No push comes again: after a gap the lists are read anew, with the bots that have started or ended meanwhile. */
const news = merge(moves, missedUpdates$).pipe(tap(refreshBots), share());

/** Keeps the bots up to date while a view shows some. */
export const useLiveBots = () => {
  useEffect(() => {
    const following = news.subscribe();
    return () => following.unsubscribe();
  }, []);
};

/** One bot; the view is drawn again only when this one changes. */
export const useBotOrder = (id: string): ExchangeOrder | undefined =>
  useSyncExternalStore(
    (listener) => botOrders.follow(id, listener),
    () => botOrders.get(id),
  );

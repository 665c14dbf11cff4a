import { useEffect } from 'react';
import { filter, map, merge, share, tap } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { botOrders, refreshBots } from './botOrders';
import { botIdOfPush, botPushes } from './pushedBots';

// Applies push messages about bots.

/** Fields that every bot has. If they are empty in a push message, they are unchanged. */
const requiredFields = new Set(['hm_order_type', 'hm_order_data']);
const hasValue = (value: unknown) => Boolean(value) && !(isRecord(value) && Object.keys(value).length === 0);

/** Ids of unknown bots with incomplete push messages, for which the lists were refreshed. */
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
  // `botOrders.apply` reads only `originOrderData`, and merges it into the known bot. `knownBot` completes the type.
  return { ...knownBot, originOrderData: Object.fromEntries(receivedFields) };
};

/** Applies a push message. Returns whether the bot was started or closed, which moves it to another list. */
const applyAndCheckMove = (pushed: ExchangeOrder): boolean => {
  const knownBot = botOrders.get(pushed.id);
  // An unknown bot that isn't the latest one isn't new, but on a page of the list that isn't loaded.
  const isNew = !knownBot && pushed.isRunning && botOrders.isLatest(pushed);
  botOrders.apply(pushed);
  if (!knownBot) return isNew;
  return knownBot.isRunning !== botOrders.get(pushed.id)?.isRunning;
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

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

/** Whether a bot was started or closed, which moves it to another list. `previous`: the bot before the push message. */
const hasMoved = (previous: ExchangeOrder) => previous.isRunning !== botOrders.get(previous.id)?.isRunning;

/** Applies the complete record of a bot. Returns whether the bot is new, or has moved to another list. */
const applyBot = (pushed: ExchangeOrder): boolean => {
  const knownBot = botOrders.get(pushed.id);
  // An unknown bot that isn't the latest one isn't new, but on a page of the list that isn't loaded.
  const isNew = !knownBot && pushed.isRunning && botOrders.isLatest(pushed);
  botOrders.apply(pushed);
  return knownBot ? hasMoved(knownBot) : isNew;
};

/** Applies an incomplete record. Returns whether the bot has moved to another list. */
const applyFields = (record: Data): boolean => {
  const id = botIdOfPush(record);
  if (id === undefined) return false;
  const knownBot = botOrders.get(id);
  if (!knownBot) {
    refreshForUnknown(id);
    return false;
  }
  // Load the missing data.
  if (!hasValue(record.hm_order_data)) refreshBots();
  const receivedFields = Object.entries(record).filter(
    ([name, value]) => !requiredFields.has(name) || hasValue(value),
  );
  botOrders.applyFields(knownBot, Object.fromEntries(receivedFields));
  return hasMoved(knownBot);
};

const moves = botPushes().pipe(
  map((record) => {
    const completeBot = convertToExchangeOrder(record);
    return completeBot ? applyBot(completeBot) : applyFields(record);
  }),
  filter((isMove) => isMove),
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

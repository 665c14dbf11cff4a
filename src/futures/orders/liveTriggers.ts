import { filter, map, type Observable, share } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { createLiveRecords, type RecordUpdate } from '@/account/stream/liveRecords';
import { usePartOfUserValue, useUserValue } from '@/base/store/userValue';
import { guardKindOf } from '@/futures/exits/TPSLUtils';
import { type Data, idOf } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import type { TriggerModeUI } from '@/order/triggerTerms';
import { type FutureTriggerOrder, toTriggerOrder } from './triggerOrder';
import { waitingTriggers } from './triggerRequests';

type Triggers = readonly FutureTriggerOrder[];

/** The open trigger orders. A change makes a new list for the one that it is about; all others stay the same. */
export interface LiveTriggers {
  byId: Partial<Record<string, FutureTriggerOrder>>;
  /** What guards an order, another trigger order or a position, by the id of that. */
  byGuarded: Partial<Record<string, Triggers>>;
}

/** The id of the order, trigger order or position that it guards; nothing where it stands alone. */
export const guardedBy = (trigger?: FutureTriggerOrder): string | undefined =>
  trigger?.trigger_position_id ?? trigger?.trigger_order_id ?? trigger?.trigger_trigger_id;

const toLiveTriggers = (triggers: Triggers): LiveTriggers => {
  const byId: LiveTriggers['byId'] = {};
  for (const trigger of triggers) {
    if (trigger.isOpen) byId[trigger.trigger_id] = trigger;
    else delete byId[trigger.trigger_id];
  }
  const byGuarded: Record<string, FutureTriggerOrder[]> = {};
  for (const trigger of Object.values(byId)) {
    const id = guardedBy(trigger);
    if (trigger && id) (byGuarded[id] ??= []).push(trigger);
  }
  return { byId, byGuarded };
};

const withOne = ({ byId, byGuarded }: LiveTriggers, trigger: FutureTriggerOrder): LiveTriggers => {
  const { trigger_id: id, isOpen } = trigger;
  const last = byId[id];
  const [from, to] = [guardedBy(last), isOpen ? guardedBy(trigger) : undefined];
  const groups = { ...byGuarded };
  const isOther = (other: FutureTriggerOrder) => other.trigger_id !== id;
  if (to && from === to) groups[to] = groups[to]?.map((other) => (isOther(other) ? other : trigger));
  else {
    if (from) groups[from] = groups[from]?.filter(isOther);
    if (to) groups[to] = [...(groups[to] ?? []), trigger];
  }
  const all = { ...byId, [id]: trigger };
  if (!isOpen) delete all[id];
  return { byId: all, byGuarded: groups };
};

const findIn = ({ byId }: LiveTriggers, { trigger_id }: Data) => byId[idOf(trigger_id) ?? ''];
// Records and pushes have the same field names.
const readPush = (push: Data, last?: FutureTriggerOrder) =>
  last || push.symbol ? toTriggerOrder(mergeUpdate({ ...last }, push)) : undefined;

/**
 * Each push with the trigger order before it. `liveTriggers` may have dropped that by the time other subscribers get the push.
 */
const updates: Observable<{ push: Data; last?: FutureTriggerOrder }> = accountWebSocket
  .getDataObservable(DataType.velkor_trigger)
  .pipe(
    map((push) => {
      const live = liveTriggers.read();
      return { push, last: live && findIn(live, push) };
    }),
    share(),
  );

const liveTriggers = createLiveRecords({
  // The oldest first, so that the latest take-profit of an order is its last.
  ask: () => waitingTriggers().pipe(map((triggers) => triggers.toReversed())),
  pushes: updates.pipe(map(({ push }) => push)),
  find: findIn,
  read: readPush,
  take: (known, news: RecordUpdate<FutureTriggerOrder>) =>
    'all' in news ? toLiveTriggers(news.all) : known && withOne(known, news.one),
});
export const refreshTriggers = liveTriggers.refresh;

/** Take-profits, stop-losses and trailing stops of positions, when they are triggered. */
export const triggeredExits$ = updates.pipe(
  map(({ push, last }) => readPush(push, last)),
  filter((trigger) => trigger !== undefined),
  filter(
    (trigger) => trigger.origin_order_state === 'TRIGGERED' && trigger.trigger_position_id !== undefined,
  ),
);

const none: Triggers = [];
const guardsOf = (id: string) => (live?: LiveTriggers) => live && (live.byGuarded[id] ?? none);
const ofMode = (triggers: Triggers = none, mode: 'tp' | 'sl') =>
  triggers.filter((trigger) => guardKindOf(trigger) === mode);
/** Whether one of them is of an unknown kind: then nobody knows how many take-profits or stop-losses there are. */
const hasUnclear = (triggers: Triggers = none) =>
  triggers.some((trigger) => guardKindOf(trigger) === undefined);

/** The take-profit and the stop-loss of an open order, or of a trigger order that waits. */
export const useTPSLByOrderId = (orderId: string, isActive = true) => {
  const guards = usePartOfUserValue(liveTriggers, guardsOf(orderId), isActive);
  return {
    isKnown: guards !== undefined,
    tpOrder: ofMode(guards, 'tp').at(-1),
    slOrder: ofMode(guards, 'sl').at(-1),
    isCounted: guards !== undefined && !hasUnclear(guards),
  };
};

/** All that may end a position: each closes the whole of it or a part. */
export const useExitsOfPosition = (positionId: string, isActive = true) => {
  const guards = usePartOfUserValue(liveTriggers, guardsOf(positionId), isActive);
  return {
    isKnown: guards !== undefined,
    tpOrders: ofMode(guards, 'tp'),
    slOrders: ofMode(guards, 'sl'),
    track: guards?.find((guard) => guardKindOf(guard) === 'track'),
    isCounted: guards !== undefined && !hasUnclear(guards),
  };
};

const kindOf = (trigger: FutureTriggerOrder): TriggerModeUI => {
  if (guardedBy(trigger) === undefined) return 'NORMAL';
  return trigger.callback_type ? 'TRACK_BACK' : 'TP_SL';
};

/** One of the lists of open trigger orders, the newest first; nothing until it is known. */
export const useOpenTriggers = (kind: TriggerModeUI, isActive = true): Triggers | undefined => {
  const live = useUserValue(liveTriggers, isActive);
  return (
    live &&
    Object.values(live.byId)
      .filter((trigger) => trigger !== undefined)
      .filter((trigger) => kindOf(trigger) === kind)
      .toSorted((a, b) => b.timestamp - a.timestamp)
  );
};

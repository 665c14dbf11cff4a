import { filter, map, type Observable, share } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { createLiveRecords, type RecordUpdate } from '@/account/stream/liveRecords';
import { usePartOfUserValue, useUserValue } from '@/base/store/userValue';
import { exitKindOf } from '@/futures/exits/TPSLUtils';
import { type Data, toOptionalId } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import type { TriggerModeUI } from '@/order/triggerTerms';
import { type FutureTriggerOrder, toTriggerOrder } from './triggerOrder';
import { queryPendingTriggers } from './triggerRequests';

type Triggers = readonly FutureTriggerOrder[];

/** Open trigger orders. An update only replaces the list that it affects; all others keep their object identity. */
export interface LiveTriggers {
  byId: Partial<Record<string, FutureTriggerOrder>>;
  /** Exits by the id of the order, trigger order or position that they belong to. */
  byGuarded: Partial<Record<string, Triggers>>;
}

/** Id of the order, trigger order or position that the exit belongs to. Undefined for independent trigger orders. */
export const protectedIdOf = (trigger?: FutureTriggerOrder): string | undefined =>
  trigger?.trigger_position_id ?? trigger?.trigger_order_id ?? trigger?.trigger_trigger_id;

const toLiveTriggers = (triggers: Triggers): LiveTriggers => {
  const byId: LiveTriggers['byId'] = {};
  for (const trigger of triggers) {
    if (trigger.isOpen) byId[trigger.trigger_id] = trigger;
    else delete byId[trigger.trigger_id];
  }
  const byGuarded: Record<string, FutureTriggerOrder[]> = {};
  for (const trigger of Object.values(byId)) {
    const id = protectedIdOf(trigger);
    if (trigger && id) (byGuarded[id] ??= []).push(trigger);
  }
  return { byId, byGuarded };
};

const withOne = ({ byId, byGuarded }: LiveTriggers, trigger: FutureTriggerOrder): LiveTriggers => {
  const { trigger_id: id, isOpen } = trigger;
  const last = byId[id];
  const [from, to] = [protectedIdOf(last), isOpen ? protectedIdOf(trigger) : undefined];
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

const findIn = ({ byId }: LiveTriggers, { trigger_id }: Data) => byId[toOptionalId(trigger_id) ?? ''];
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
  // Oldest first, so that the latest take-profit of an order is the last one.
  ask: () => queryPendingTriggers().pipe(map((triggers) => triggers.toReversed())),
  pushes: updates.pipe(map(({ push }) => push)),
  find: findIn,
  read: readPush,
  take: (known, news: RecordUpdate<FutureTriggerOrder>) =>
    'all' in news ? toLiveTriggers(news.all) : known && withOne(known, news.one),
});
export const refreshTriggers = liveTriggers.refresh;

/** Emits take-profits, stop-losses and trailing stops of positions when they are triggered. */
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
  triggers.filter((trigger) => exitKindOf(trigger) === mode);
/** Whether the kind of an exit is unknown, so that take-profits and stop-losses can't be counted. */
const hasUnknownKind = (triggers: Triggers = none) =>
  triggers.some((trigger) => exitKindOf(trigger) === undefined);

/** Take-profit and stop-loss of an open order or a trigger order. */
export const useTPSLByOrderId = (orderId: string, isActive = true) => {
  const guards = usePartOfUserValue(liveTriggers, guardsOf(orderId), isActive);
  return {
    isKnown: guards !== undefined,
    tpOrder: ofMode(guards, 'tp').at(-1),
    slOrder: ofMode(guards, 'sl').at(-1),
    isCounted: guards !== undefined && !hasUnknownKind(guards),
  };
};

/** All exits of a position, for the whole of it or parts. */
export const useExitsOfPosition = (positionId: string, isActive = true) => {
  const guards = usePartOfUserValue(liveTriggers, guardsOf(positionId), isActive);
  return {
    isKnown: guards !== undefined,
    tpOrders: ofMode(guards, 'tp'),
    slOrders: ofMode(guards, 'sl'),
    track: guards?.find((guard) => exitKindOf(guard) === 'track'),
    isCounted: guards !== undefined && !hasUnknownKind(guards),
  };
};

const kindOf = (trigger: FutureTriggerOrder): TriggerModeUI => {
  if (protectedIdOf(trigger) === undefined) return 'NORMAL';
  return trigger.callback_type ? 'TRACK_BACK' : 'TP_SL';
};

/** Open trigger orders of one kind, newest first. Undefined while loading. */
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

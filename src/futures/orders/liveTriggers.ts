import { map } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { createLiveRecords, type RecordUpdate } from '@/account/stream/liveRecords';
import { usePartOfUserValue, useUserValue } from '@/base/store/userValue';
import { exitKindOf } from '@/futures/exits/TPSLUtils';
import { type Data, toOptionalId } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import type { TriggerModeUI } from '@/order/triggerTerms';
import { useCustomOrders } from './customOrders';
import { type Triggers, isOtherHalf, mergeEqualExits, noTriggers, exitsOfOrder } from './equalExits';
import { type FutureTriggerOrder, toTriggerOrder } from './triggerOrder';
import { queryPendingTriggers } from './triggerRequests';
import { type LiveTriggers, ownerIdOf, toLiveTriggers, withUpdatedTrigger } from './triggersByOwner';

// Trigger orders wait until the market reaches a price. Exits, which are take-profits and stop-losses, are trigger orders that
// belong to a position or to another order. This file has the hooks for both, which follow the pushes of the server.

const findTrigger = ({ byId }: LiveTriggers, { trigger_id }: Data) => byId[toOptionalId(trigger_id) ?? ''];
// Records and pushes have the same field names. A push about an unknown trigger order needs at least its pair.
const readPush = (push: Data, previous?: FutureTriggerOrder) =>
  previous || push.symbol ? toTriggerOrder(mergeUpdate({ ...previous }, push)) : undefined;

const liveTriggers = createLiveRecords({
  // Oldest first, so that the latest take-profit of an order is the last one.
  requestAll: () => queryPendingTriggers().pipe(map((triggers) => triggers.toReversed())),
  pushes: accountWebSocket.getDataObservable(DataType.velkor_trigger),
  find: findTrigger,
  read: readPush,
  apply: (liveState, update: RecordUpdate<FutureTriggerOrder>) =>
    'all' in update ? toLiveTriggers(update.all) : liveState && withUpdatedTrigger(liveState, update.one),
});
export const refreshTriggers = liveTriggers.refresh;

/**
 * Returns all ids of an exit. While its order is partly filled, an exit has two records: one protects the filled part, and the
 * other waits for the rest.
 */
export const halvesOf = (id: string): readonly string[] => {
  const triggers = Object.values(liveTriggers.read()?.byId ?? {}).filter((trigger) => trigger !== undefined);
  const exit = triggers.find(({ trigger_id }) => trigger_id === id);
  const others = exit ? triggers.filter((other) => isOtherHalf(exit, other)) : [];
  return [id, ...others.map(({ trigger_id }) => trigger_id)];
};

/** Selects the exits of an order or a position. Undefined while loading. */
const selectExitsOf = (ownerId: string) => (live?: LiveTriggers) =>
  live && (live.exitsByOwner[ownerId] ?? noTriggers);
/** Take-profits or stop-losses of a position. For those of an order, see `exitsOfOrder`. */
const exitsOfPosition = (triggers: Triggers = noTriggers, mode: 'tp' | 'sl') =>
  mergeEqualExits(triggers.filter((trigger) => exitKindOf(trigger) === mode));
/** Whether an exit is neither a take-profit, a stop-loss nor a trailing stop, such as one of a new type that the app can't read. */
const hasUnknownKind = (triggers: Triggers = noTriggers) =>
  triggers.some((trigger) => exitKindOf(trigger) === undefined);

/** Take-profits and stop-losses of an open order or a trigger order. */
export const useTPSLByOrderId = (orderId: string, isActive = true) => {
  const exits = usePartOfUserValue(liveTriggers, selectExitsOf(orderId), isActive);
  const [tpOrders, slOrders] = [exitsOfOrder(exits, 'tp'), exitsOfOrder(exits, 'sl')];
  return {
    /** False while loading. */
    isKnown: exits !== undefined,
    /** The latest take-profit and stop-loss. */
    tpOrder: tpOrders.at(-1),
    slOrder: slOrders.at(-1),
    /** All of them: an order can have several. */
    exits: [...tpOrders, ...slOrders],
    /** Whether the exits above are all that exist, so that their number can be shown. False while loading. */
    isCounted: exits !== undefined && !hasUnknownKind(exits),
  };
};

/** All exits of a position, for the whole of it or parts. */
export const useExitsOfPosition = (positionId: string, isActive = true) => {
  const exits = usePartOfUserValue(liveTriggers, selectExitsOf(positionId), isActive);
  return {
    /** False while loading. */
    isKnown: exits !== undefined,
    tpOrders: exitsOfPosition(exits, 'tp'),
    slOrders: exitsOfPosition(exits, 'sl'),
    /** The trailing stop. */
    trailingStop: exits?.find((exit) => exitKindOf(exit) === 'trailingStop'),
    /** Whether the exits above are all that exist, so that their number can be shown. False while loading. */
    isCounted: exits !== undefined && !hasUnknownKind(exits),
  };
};

/** Tab in which a trigger order is listed. "NORMAL" is for those that aren't exits, "TRACK_BACK" for trailing stops. */
const tabOf = (trigger: FutureTriggerOrder): TriggerModeUI => {
  if (ownerIdOf(trigger) === undefined) return 'NORMAL';
  return trigger.callback_type ? 'TRACK_BACK' : 'TP_SL';
};

/** Open trigger orders of one tab, newest first. Undefined while loading. */
export const useOpenTriggers = (tab: TriggerModeUI, isActive = true): Triggers | undefined => {
  const live = useUserValue(liveTriggers, isActive);
  const orders = useCustomOrders(isActive);
  // A split order consists of several orders, whose client ids only differ in the number at their end. Without it, they identify
  // the split order, so that `mergeEqualExits` shows the equal exits of its parts as one.
  const splitIds = new Map(
    orders?.map(({ id, origin }) => [id, String(origin.client_order_id ?? id).replace(/-\d+$/, '')]),
  );
  return (
    live &&
    mergeEqualExits(
      Object.values(live.byId)
        .filter((trigger) => trigger !== undefined)
        .filter((trigger) => tabOf(trigger) === tab)
        .toSorted((a, b) => b.timestamp - a.timestamp),
      splitIds,
    )
  );
};

import { map, type Observable } from 'rxjs';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { type TriggerRequest } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { ownerIdOf } from '@/futures/orders/triggersByOwner';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { TradeError } from '@/order/errors/tradeErrors';
import { type CustomOrderSide, hasNoUnknownValues, type ReceivedSides } from '@/order/terms';
import { type Exit } from './exit';
import { wouldTriggerNow } from './exitProblems';
import { exitKindOf, TPSLUtils } from './TPSLUtils';

// Exits of manual positions: take-profits and stop-losses. The exchange stores them as trigger orders: `toExit` reads such an
// order, and `exitRequestOf` creates the request for a new one.

/** What the exits belong to: a position, an open order or a trigger order. Only one of the ids is set. */
export interface ExitTarget {
  symbol: string;
  positionSide: ReceivedSides['position_side'];
  positionId?: string;
  orderId?: string;
  triggerId?: string;
}

/** The target for exits of an order, which close the position that the order opens. */
export const exitTargetOf = (
  { symbol, side }: { symbol: string; side: CustomOrderSide },
  id: Pick<ExitTarget, 'orderId' | 'triggerId'>,
): ExitTarget => ({ symbol, positionSide: side === 'BUY' ? 'LONG' : 'SHORT', ...id });

/** Converts a take-profit or stop-loss to an exit. Undefined for all other trigger orders, such as trailing stops. */
export const toExit = (order: FutureTriggerOrder): Exit | undefined => {
  const mode = exitKindOf(order);
  if (!mode || mode === 'trailingStop') return undefined;
  return {
    mode,
    by: 'price',
    value: order.trigger_price ?? '',
    watched: order.trigger_price_type === 'unknown' ? undefined : order.trigger_price_type,
    limit: order.type === 'LIMIT' ? order.price : undefined,
    // `CLOSE` orders close the whole position.
    quantity: order.type === 'CLOSE' ? undefined : order.amount,
    id: order.trigger_id,
    ...(order.equal_ids && { equalIds: order.equal_ids }),
    // An exit with values that this version of the app doesn't know can only be cancelled.
    ...(!hasNoUnknownValues(order) && { isUnclear: true }),
  };
};

export const toExits = (orders: readonly FutureTriggerOrder[]): Exit[] =>
  orders.map(toExit).filter((exit) => exit !== undefined);

/**
 * Checks whether an order can be moved to another price. The new order gets the same exits, so this returns an error if one would
 * trigger immediately at the new price, or can't be set again because of unknown values.
 */
export const exitProblemAt = (
  exitOrders: readonly FutureTriggerOrder[],
  price: Numeric,
): TradeError | undefined => {
  for (const order of exitOrders) {
    const exit = toExit(order);
    const isLong = order.position_side === 'LONG';
    if (exit && (exit.isUnclear || wouldTriggerNow(exit.mode, isLong, exit.value, price)))
      return {
        code: 'GUARD_UNFIT',
        // The text has no space before the price.
        message: $st('tpsl_guard_unfit', { price: ` ${$stn(exit.value)}` }),
      };
  }
  return undefined;
};

/** At the market price, `CLOSE` closes the whole position, and `MARKET_QTY` a part of it. */
const exitTypeOf = ({ limit, quantity }: Pick<Exit, 'limit' | 'quantity'>) => {
  if (limit) return 'LIMIT';
  return quantity ? 'MARKET_QTY' : 'CLOSE';
};

export const exitRequestOf = (
  target: ExitTarget,
  { mode, value, watched, limit, quantity }: Exit,
): TriggerRequest => ({
  symbol: target.symbol,
  type: exitTypeOf({ limit, quantity }),
  side: target.positionSide === 'LONG' ? 'SELL' : 'BUY',
  position_side: target.positionSide,
  trigger_order_id: target.orderId,
  trigger_trigger_id: target.triggerId,
  trigger_position_id: target.positionId,
  trigger_price: value,
  trigger_price_type: watched ?? 'LASTPRICE',
  trigger_type: TPSLUtils.getTriggerType(mode, target.positionSide),
  price: limit,
  amount: quantity,
});

export const targetIdOf = ({ positionId, orderId, triggerId }: ExitTarget) =>
  positionId ?? orderId ?? triggerId;

const belongsTo = (target: ExitTarget, trigger: FutureTriggerOrder) =>
  ownerIdOf(trigger) === targetIdOf(target);

/** Loads the pending exits of an order or position, newest first. */
export const queryExitsOf = (target: ExitTarget): Observable<readonly FutureTriggerOrder[]> =>
  queryPendingTriggers(target.symbol).pipe(
    map((triggers) => triggers.filter((trigger) => belongsTo(target, trigger))),
  );

/** Whether an exit belongs to a position that the target, an order, may have opened. */
const mayBelongToOpenedPosition = (
  target: ExitTarget,
  { trigger_position_id, trigger_order_id, position_side }: FutureTriggerOrder,
) => {
  if (trigger_position_id === undefined || position_side !== target.positionSide) return false;
  const isOfOtherOrder = trigger_order_id !== undefined && trigger_order_id !== target.orderId;
  return !isOfOtherOrder;
};

/**
 * Loads the pending exits that an earlier attempt or another device has set after a time. If the target is an order, it may have
 * been filled in the meantime. Its exits then belong to the position that it has opened, so those are included.
 */
export const queryExitsSetSince = (
  target: ExitTarget,
  since: number,
): Observable<readonly FutureTriggerOrder[]> => {
  // Exits with an unknown time (`NaN`) count as new.
  const isOlder = ({ timestamp }: FutureTriggerOrder) => timestamp < since;
  return queryPendingTriggers(target.symbol).pipe(
    map((triggers) =>
      triggers.filter(
        (trigger) =>
          !isOlder(trigger) && (belongsTo(target, trigger) || mayBelongToOpenedPosition(target, trigger)),
      ),
    ),
  );
};

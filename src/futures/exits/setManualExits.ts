import { map, type Observable } from 'rxjs';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import type { FollowedRequest, FollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { protectedIdOf } from '@/futures/orders/liveTriggers';
import { type CreatedTrigger, sendTriggerOrder, type TriggerRequest } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { now } from '@/network/clock/now';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TradeError } from '@/order/errors/tradeErrors';
import { hasNoUnknownValues, type ReceivedSides } from '@/order/terms';
import { type Exit, wouldTriggerNow } from './exit';
import { reportMissingExits } from './reportMissingExits';
import { exitKindOf, TPSLUtils } from './TPSLUtils';

// Exits of manual positions. The exchange stores them as trigger orders.

/** What the exits belong to: a position, an open order or a trigger order. Only one of the ids is set. */
export interface ExitTarget {
  symbol: string;
  positionSide: ReceivedSides['position_side'];
  positionId?: string;
  orderId?: string;
  triggerId?: string;
}

/** Converts a take-profit or stop-loss to an exit. Undefined for all other trigger orders, such as trailing stops (`track`). */
export const toExit = (order: FutureTriggerOrder): Exit | undefined => {
  const mode = exitKindOf(order);
  if (!mode || mode === 'track') return undefined;
  return {
    mode,
    by: 'price',
    value: order.trigger_price ?? '',
    watched: order.trigger_price_type === 'unknown' ? undefined : order.trigger_price_type,
    limit: order.type === 'LIMIT' ? order.price : undefined,
    quantity: order.type === 'CLOSE' ? undefined : order.amount,
    id: order.trigger_id,
    ...(!hasNoUnknownValues(order) && { isUnclear: true }),
  };
};

/**
 * Exits for an order that replaces another one. Exits of the whole old quantity close the whole new one, and none closes more
 * than that.
 */
export const exitsForReplacement = (
  exitOrders: readonly FutureTriggerOrder[],
  oldQuantity: Numeric,
  newQuantity: Numeric,
): Exit[] =>
  exitOrders.flatMap((exitOrder) => {
    if (new SafeDecimal(newQuantity).isZero()) return [];
    const exit = toExit(exitOrder);
    // Without a quantity, it closes the whole position in any case.
    if (!exit?.quantity) return exit ?? [];
    const exitQuantity = new SafeDecimal(exit.quantity);
    const quantity = exitQuantity.lessThan(oldQuantity)
      ? SafeDecimal.min(exitQuantity, newQuantity)
      : new SafeDecimal(newQuantity);
    return { ...exit, quantity: quantity.toFixed() };
  });

/** Error if an exit would trigger immediately at the new price, or can't be set again because of unknown values. */
export const exitProblemAt = (
  exitOrders: readonly FutureTriggerOrder[],
  price: Numeric,
): TradeError | undefined => {
  const unsuitableExit = exitOrders
    .map(toExit)
    .find(
      (exit, i) =>
        exit &&
        (exit.isUnclear ||
          wouldTriggerNow(exit.mode, exitOrders[i]?.position_side === 'LONG', exit.value, price)),
    );
  return (
    unsuitableExit && {
      code: 'GUARD_UNFIT',
      // The text has no space before the price.
      message: $st('tpsl_guard_unfit', { price: ` ${$stn(unsuitableExit.value)}` }),
    }
  );
};

const requestOf = (target: ExitTarget, { mode, value, watched, limit, quantity }: Exit): TriggerRequest => ({
  symbol: target.symbol,
  // At the market price, `CLOSE` closes the whole position, and `MARKET_QTY` a part of it.
  type: limit ? 'LIMIT' : quantity ? 'MARKET_QTY' : 'CLOSE',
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

/** A step that can run again after a restart: see `followUps`. */
export type RepeatableStep = Pick<FollowedRequest<unknown>, 'completed' | 'complete' | 'isLate' | 'since'>;

const stepNameOf = ({ mode, value }: Exit) => `${mode} ${value}`;

/** If the step runs again, the quantity can be another one: it depends on what is filled. */
const withoutAmount = (request: TriggerRequest) => ({ ...request, amount: undefined, type: undefined });

/**
 * Loads the pending exits of an order or position, newest first. `since`: returns only exits that were set later, but also those
 * of the position, as exits move there when their order is filled.
 */
export const queryExitsOf = (
  { symbol, positionSide, positionId, orderId, triggerId }: ExitTarget,
  since = 0,
): Observable<readonly FutureTriggerOrder[]> => {
  const id = positionId ?? orderId ?? triggerId;
  const isOfPosition = ({ trigger_position_id, position_side }: FutureTriggerOrder) =>
    trigger_position_id !== undefined && position_side === positionSide;
  return queryPendingTriggers(symbol).pipe(
    map((triggers) =>
      triggers.filter(
        (trigger) =>
          (protectedIdOf(trigger) === id || (since > 0 && isOfPosition(trigger))) &&
          // Exits with an unknown time count as new.
          !(trigger.timestamp < since),
      ),
    ),
  );
};

interface Options {
  /** Skips what was set before a restart. */
  step?: RepeatableStep;
  /** Returns what must follow once an exit is set, also after a restart: cancelling the exit that it replaces. */
  followUpOf?: (exit: Exit, request: TriggerRequest) => FollowUp | undefined;
  /** When the user was told that the exits are missing. By the time of the retry, another device may have set them. */
  reportedAt?: number;
}

/** Runs changes with the same lock key one after the other, such as two take-profits of one order. */
const changeInOrder = (): typeof change => {
  const latest = new Map<string, Promise<unknown>>();
  return (options) => {
    const { lockKey } = options;
    const outcome = latest.get(lockKey)?.then(() => change(options)) ?? change(options);
    latest.set(lockKey, outcome);
    return outcome;
  };
};

/** Sets exits with prices. Each is a request of its own, so that a failure doesn't affect the others. */
export const setManualExits = async (
  target: ExitTarget,
  requestedExits: readonly Exit[],
  report: typeof reportMissingExits = reportMissingExits,
  options: Options = {},
): Promise<ChangeOutcome<CreatedTrigger>[]> => {
  const { step, followUpOf, reportedAt } = options;
  const exits = requestedExits.filter((exit) => !step?.completed.includes(stepNameOf(exit)));
  // Before a retry, or a step that runs late (such as after a restart), another device may have set the exits: a second one would
  // close as much again.
  const since = reportedAt ?? (step?.isLate ? step.since : undefined);
  const id = target.orderId ?? target.triggerId ?? target.positionId;
  const changeNext = changeInOrder();
  const outcomes = await Promise.all(
    exits.map((exit) =>
      changeNext({
        lockKey: `futures/exit/${id}/${exit.mode}`,
        kind: 'futures.exits',
        choice: requestOf(target, exit),
        precondition:
          since === undefined
            ? noPrecondition('sets exits that its callers have verified')
            : expectUnchanged({
                // The change is based on the exit being missing.
                displayed: false,
                load: () =>
                  queryExitsOf(target, since).pipe(
                    map((newExits) => newExits.some((newExit) => exitKindOf(newExit) === exit.mode)),
                  ),
              }),
        dedupeBy: step && withoutAmount,
        steps: (request, tools) => {
          // Without an order, the exit would close whatever position the pair has when it triggers.
          if (!id) throw { code: 'NO_ORDER', message: $st('tpsl_no_order') };
          return sendTriggerOrder(request, tools, {
            followUp: followUpOf?.(exit, request),
            onAccepted: async () => step?.complete(stepNameOf(exit)),
          });
        },
        // All exits are reported together below.
        onOutcome: () => {},
      }),
    ),
  );
  const unsetExits = exits.filter(
    (_, i) => outcomes[i]?.status === 'rejected' || outcomes[i]?.status === 'unknown',
  );
  const retryOptions = { ...options, reportedAt: now() };
  // The default `report` shows nothing if all exits are set.
  report(exits, outcomes, id, () => void setManualExits(target, unsetExits, report, retryOptions));
  return outcomes;
};

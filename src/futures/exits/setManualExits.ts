import { firstValueFrom, map, type Observable } from 'rxjs';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import type { AcceptedRequest, FollowUp } from '@/change/recovery/followUps';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { protectedIdOf } from '@/futures/orders/liveTriggers';
import { type CreatedTrigger, sendTriggerOrder, type TriggerRequest } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { now } from '@/network/clock/now';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { TradeError } from '@/order/errors/tradeErrors';
import { type CustomOrderSide, hasNoUnknownValues, type ReceivedSides } from '@/order/terms';
import { type Exit, type ExitMode, wouldTriggerNow } from './exit';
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

/** The target for exits of an order, which close the position that the order opens. */
export const exitTargetOf = (
  { symbol, side }: { symbol: string; side: CustomOrderSide },
  id: Pick<ExitTarget, 'orderId' | 'triggerId'>,
): ExitTarget => ({ symbol, positionSide: side === 'BUY' ? 'LONG' : 'SHORT', ...id });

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
    ...(order.equal_ids && { equalIds: order.equal_ids }),
    ...(!hasNoUnknownValues(order) && { isUnclear: true }),
  };
};

export const toExits = (orders: readonly FutureTriggerOrder[]): Exit[] =>
  orders.map(toExit).filter((exit) => exit !== undefined);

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

export const exitRequestOf = (
  target: ExitTarget,
  { mode, value, watched, limit, quantity }: Exit,
): TriggerRequest => ({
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
export type RepeatableStep = Pick<AcceptedRequest<unknown>, 'completed' | 'complete' | 'isLate' | 'since'>;

const idOf = ({ positionId, orderId, triggerId }: ExitTarget) => positionId ?? orderId ?? triggerId;

/**
 * Loads the pending exits of an order or position, newest first. `since`: returns only exits that were set later, but also those
 * of the position, as exits move there when their order is filled.
 */
export const queryExitsOf = (target: ExitTarget, since = 0): Observable<readonly FutureTriggerOrder[]> => {
  const isOfPosition = ({ trigger_position_id, trigger_order_id, position_side }: FutureTriggerOrder) =>
    trigger_position_id !== undefined &&
    position_side === target.positionSide &&
    // Not those of another order.
    (trigger_order_id === undefined || trigger_order_id === target.orderId);
  return queryPendingTriggers(target.symbol).pipe(
    map((triggers) =>
      triggers.filter(
        (trigger) =>
          (protectedIdOf(trigger) === idOf(target) || (since > 0 && isOfPosition(trigger))) &&
          // Exits with an unknown time count as new.
          !(trigger.timestamp < since),
      ),
    ),
  );
};

interface Options {
  /** Skips what was set before a restart. */
  step?: RepeatableStep;
  /**
   * For another attempt: when the first one began, and the ids and modes of the exits that were set since. Another device may have
   * set the missing ones, too.
   */
  earlier?: { since: number; ids: readonly string[]; modes: ReadonlySet<ExitMode> };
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

/** An exit and what it belongs to. */
export interface AssignedExit {
  exit: Exit;
  target: ExitTarget;
  /** Cancels the exits that this one replaces, also after a restart. */
  followUp?: FollowUp;
}

const stepNameOf = ({ exit: { mode, value }, target }: AssignedExit) => `${mode} ${value} ${idOf(target)}`;

/**
 * Returns the exits that at least one target still lacks, as neither an earlier attempt nor the user has set them since. If the
 * current ones can't be loaded, all count as missing: `setAssignedExits` checks again before sending.
 */
export const findMissingExits = async (
  targets: readonly ExitTarget[],
  exits: readonly Exit[],
  { completed, since }: Pick<RepeatableStep, 'completed' | 'since'>,
): Promise<readonly Exit[]> => {
  const existing = await Promise.all(
    targets.map((target) => firstValueFrom(queryExitsOf(target, since)).catch(() => [])),
  );
  return exits.filter((exit) =>
    targets.some(
      (target, i) =>
        !completed.includes(stepNameOf({ exit, target })) &&
        !existing[i]?.some((one) => exitKindOf(one) === exit.mode),
    ),
  );
};

/** Whether another exit was set since, on another device or by the user, so that this one isn't missing any more. */
const isReplaced = (outcome?: ChangeOutcome) =>
  outcome?.status === 'rejected' && outcome.error instanceof OutdatedError;

/** Sets exits with prices. Each is a request of its own, so that a failure doesn't affect the others. */
export const setAssignedExits = async (
  requestedExits: readonly AssignedExit[],
  report: typeof reportMissingExits,
  options: Options = {},
): Promise<ChangeOutcome<CreatedTrigger>[]> => {
  const { step, earlier } = options;
  const startTime = now();
  const assignedExits = requestedExits.filter((one) => !step?.completed.includes(stepNameOf(one)));
  // Another device may have set the exits before another attempt, or before a step that runs late, such as after a restart. A
  // second exit would close as much again.
  const since = earlier?.since ?? (step?.isLate ? step.since : undefined);
  /** Ids of the exits that were set by this attempt and earlier ones. */
  const ownIds = [...(earlier?.ids ?? [])];
  /** Modes of which at least one exit was set, also before a restart. */
  const setModes = new Set<ExitMode>([
    ...(earlier?.modes ?? []),
    ...requestedExits.filter((one) => !assignedExits.includes(one)).map(({ exit }) => exit.mode),
  ]);
  const changeNext = changeInOrder();
  const outcomes = await Promise.all(
    assignedExits.map((one) => {
      const { exit, target, followUp } = one;
      return changeNext({
        lockKey: `futures/exit/${idOf(target)}/${exit.mode}`,
        kind: 'futures.exits',
        choice: exitRequestOf(target, exit),
        precondition:
          since === undefined
            ? noPrecondition('sets exits that its callers have verified')
            : expectUnchanged({
                // The change is based on the exit being missing.
                displayed: false,
                load: () =>
                  queryExitsOf(target, since).pipe(
                    map((newExits) =>
                      newExits.some(
                        (newExit) =>
                          exitKindOf(newExit) === exit.mode && !ownIds.includes(newExit.trigger_id),
                      ),
                    ),
                  ),
              }),
        steps: async (request, tools) => {
          // Without an order, the exit would close whatever position the pair has when it triggers.
          if (!idOf(target)) throw { code: 'NO_ORDER', message: $st('tpsl_no_order') };
          const created = await sendTriggerOrder(request, tools, {
            followUp,
            onAccepted: async () => step?.complete(stepNameOf(one)),
          });
          ownIds.push(created.trigger_id);
          setModes.add(exit.mode);
          return created;
        },
        // All exits are reported together below.
        onOutcome: () => {},
      });
    }),
  );
  const missingExits = assignedExits.filter((_, i) => {
    const outcome = outcomes[i];
    return outcome?.status === 'unknown' || (outcome?.status === 'rejected' && !isReplaced(outcome));
  });
  const retry = () =>
    void setAssignedExits(missingExits, report, {
      ...options,
      earlier: { since: since ?? startTime, ids: ownIds, modes: setModes },
    });
  // The default `report` shows nothing if all exits are set.
  report(
    assignedExits.map(({ exit: { mode } }, i) => ({
      mode,
      isPartlySet: setModes.has(mode),
      isReplaced: isReplaced(outcomes[i]),
    })),
    outcomes,
    assignedExits[0] && idOf(assignedExits[0].target),
    missingExits.length ? retry : undefined,
  );
  return outcomes;
};

/** Sets the same exits for each target, such as the parts of a split order. */
export const setManualExits = (
  targets: ExitTarget | readonly ExitTarget[],
  exits: readonly Exit[],
  report: typeof reportMissingExits = reportMissingExits,
  options?: Options,
): Promise<ChangeOutcome<CreatedTrigger>[]> =>
  setAssignedExits(
    [targets].flat().flatMap((target) => exits.map((exit) => ({ exit, target }))),
    report,
    options,
  );

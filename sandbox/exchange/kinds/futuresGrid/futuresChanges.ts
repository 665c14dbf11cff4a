// Simulates changes of running futures grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { Bot } from '../../bots/bot';
import { parseMoney } from '../../money';
import { planAdjustment } from './adjustment';
import { createPendingChanges } from './atPrices';
import { estimatesToWire } from './estimates';
import { createGridTransfers } from './gridTransfers';
import { planLeverage } from './leverageChange';
import { applyPlan, type Plan, planToWire, type RunningGrid } from './plan';
import { planReduction } from './reduction';

/**
 * Actions on a running futures grid. Each is planned first, so that actions and their previews apply the same rules. The reasons
 * are spelled like those of the servers.
 */
export const createFuturesChanges = (
  grid: RunningGrid,
): Required<Pick<Bot, 'actions' | 'checks'>> & { record: () => object } => {
  const { desk, leg } = grid;
  /** Changes that wait for a price: "in" adds an investment, "out" reduces the position. The callback records those that fail. */
  const atPrices = createPendingChanges(desk, (reason, { quote_investment = '0' }) =>
    leg.recordChange('invest_in_trigger', { status: 'error', reason, quote_investment }, () => {}),
  );

  const adjust = (body: JsonObject): Plan => {
    const plan = planAdjustment(grid, body);
    if (body.type === 'invest_in_trigger')
      return {
        ...plan,
        // The balance is checked when the price is reached.
        reason: plan.reason === 'INSUFFICIENT_BALANCE' ? undefined : plan.reason,
        make: () => atPrices.wait('in', body, () => applyPlan(planAdjustment(grid, body))),
      };
    return {
      ...plan,
      make: () => {
        // Replaces an addition that waits for its price.
        atPrices.cancel('in');
        return plan.make();
      },
    };
  };
  const reduce = (body: JsonObject): Plan => {
    // The price at which the position is reduced. Without one, this happens immediately.
    const condition = parseMoney(body.condition);
    if (!condition) return planReduction(grid, body);
    const plan = planReduction(grid, body, condition);
    const { up, down } = leg.preview().liquidationPrices;
    const liquidationReason =
      (up && condition > up && 'CONDITION_GREATER_THAN_LIQUIDATION_PRICE') ||
      (down && condition < down && 'CONDITION_LESS_THAN_LIQUIDATION_PRICE');
    return {
      ...plan,
      reason: liquidationReason || plan.reason,
      // The loss was already checked above, for this price.
      make: () =>
        atPrices.wait('out', body, () => applyPlan(planReduction(grid, { ...body, skip_loss_check: true }))),
    };
  };
  const checkPause = ({ type }: JsonObject) => {
    const isPausing = type !== 'resume';
    const isPossible = leg.hasStarted() && !leg.isClosing() && leg.isPaused() !== isPausing;
    return planToWire({
      reason: isPossible ? undefined : 'INVALID_STATUS',
      answer: estimatesToWire(leg, leg.preview({ isPaused: isPausing })),
    });
  };
  const cancelPendingChanges = ({ direction }: JsonObject) => {
    const directions = (['in', 'out'] as const).filter((name) => !direction || name === direction);
    // Not `some`, which would stop after the first cancelled change.
    if (!directions.map(atPrices.cancel).includes(true))
      throw new RejectedRequestError(-3004, 'nothing waits for a price');
  };
  const { transfer, takeProfit, checkMargin, checkProfit } = createGridTransfers(grid);

  return {
    record: atPrices.record,
    checks: {
      adjust_params: (body) => planToWire(adjust(body)),
      reduce: (body) => planToWire(reduce(body)),
      leverage: (body) => planToWire(planLeverage(grid, body)),
      margin_transfer: checkMargin,
      profit_transfer: checkProfit,
      pause_resume: checkPause,
    },
    actions: {
      adjust_params: (body) => applyPlan(adjust(body)),
      reduce: (body) => applyPlan(reduce(body)),
      leverage: (body) => applyPlan(planLeverage(grid, body)),
      transfer,
      take_profit: takeProfit,
      cancel_triggers: cancelPendingChanges,
    },
  };
};

// Plans changes of the range and the investment of a running futures grid.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import { maxPositionValueAt } from '../../futures/tiers';
import { formatMoney, money, multiply, zeroIfNegative } from '../../money';
import { extraMarginOf, investmentOf, minMarginOf } from '../futuresTerms';
import { moveMoney } from '../positionTransfers';
import { estimatesToWire } from './estimates';
import type { Change } from './legPreview';
import { type Plan, reasonIn, type RunningGrid } from './plan';

/** Minimum profit for reinvesting, relative to the investment. */
const minReinvestment = money('0.002');

/** Checks and previews a change of the range, investment or extra margin. */
export const previewAdjustment = ({ desk, leg }: RunningGrid, change: Change): Omit<Plan, 'make'> => {
  const { pair, core } = desk;
  const { investment: addedInvestment = 0n, margin = 0n, range, isReinvesting } = change;
  const stateAfter = leg.preview(change);
  const minInvestment = minMarginOf(stateAfter.rules, pair, core);
  const maxInvestment = maxPositionValueAt(pair, leg.leverage()) / BigInt(leg.leverage());
  // Changes need more money if the position has lost more than half of its initial margin.
  const missingMargin = zeroIfNegative(stateAfter.initialMargin / 2n - stateAfter.totalValue);
  const isOnlyReinvesting = isReinvesting && !range && !addedInvestment && !margin;
  // The first true condition becomes the reason.
  const reason = reasonIn({
    INVALID_STATUS: leg.isClosing(),
    V_TRADING_BOT_FUTURE_GRID_MOVE_ENABLE: range && Number(stateAfter.rules.moving_trailing_up_param) > 0,
    PROFIT_LESS_THAN_ZERO: isOnlyReinvesting && leg.totalProfit() <= 0n,
    PROFIT_TOO_SMALL_FOR_REINVEST:
      isOnlyReinvesting && leg.totalProfit() < multiply(stateAfter.investment, minReinvestment),
    LESS_THAN_MIN_INVESTMENT: stateAfter.investment < minInvestment,
    [range ? 'GREATE_THAN_MAX_INVESTMENT' : 'EXCEED_NOTIONAL_LIMIT']: stateAfter.investment > maxInvestment,
    MARGIN_NOT_ENOUGH: missingMargin > 0n,
    INSUFFICIENT_BALANCE: addedInvestment + margin > desk.userAvailable(pair.quote),
  });
  const investmentWithoutAddition = stateAfter.investment - addedInvestment;
  return {
    reason,
    answer: {
      // Limits of the added investment.
      min_investment: formatMoney(zeroIfNegative(minInvestment - investmentWithoutAddition)),
      max_investment: formatMoney(zeroIfNegative(maxInvestment - investmentWithoutAddition)),
      estimate_investment: formatMoney(addedInvestment),
      estimate_extra_margin: formatMoney(margin),
      additional_investment: formatMoney(missingMargin),
      quote_investment_after: formatMoney(stateAfter.investment),
      ...estimatesToWire(leg, stateAfter),
    },
  };
};

/** The fields of the range that a request changes. Undefined if it changes none. */
const changedRange = (body: JsonObject, rules: JsonObject): JsonObject | undefined => {
  const changedFields = ['top', 'bottom', 'row'].filter(
    (name) => body[name] && Number(body[name]) !== Number(rules[name]),
  );
  if (!changedFields.length) return undefined;
  return Object.fromEntries(changedFields.map((name) => [name, body[name]]));
};

export const planAdjustment = (grid: RunningGrid, body: JsonObject): Plan => {
  const { positions, desk, leg } = grid;
  const change = {
    investment: investmentOf(body),
    margin: extraMarginOf(body),
    range: changedRange(body, leg.preview().rules),
    // `no_reset_investment` keeps the investment as it is, without the profit or loss so far.
    isReinvesting: body.is_reinvest === true && body.no_reset_investment !== true,
  };
  const make = () => {
    const totalAmount = change.investment + change.margin;
    const transferResult = totalAmount ? moveMoney(positions, desk, 'investment', totalAmount) : {};
    const details = {
      // Includes reinvested profit, and is negative for a loss.
      quote_investment: formatMoney(leg.preview(change).investment - leg.investment()),
      extra_margin: formatMoney(change.margin),
      ...change.range,
      is_reinvest: change.isReinvesting,
    };
    leg.recordChange('adjust_params', details, () => leg.apply(change));
    return transferResult;
  };
  try {
    return { ...previewAdjustment(grid, change), make };
  } catch (error) {
    if (!(error instanceof RejectedRequestError) || !change.range) throw error;
    return { reason: 'PRICE_RANGE_INVAILD', answer: {}, make };
  }
};

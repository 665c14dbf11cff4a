// Simulates changes of running futures grids.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { Bot, TradingDesk } from '../../bots/bot';
import type { Positions } from '../../futures/positions';
import { highestLeverageOf, maxPositionValueAt } from '../../futures/tiers';
import {
  absolute,
  formatMoney,
  minOf,
  money,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
  zeroIfNegative,
} from '../../money';
import { extraMarginOf, investmentOf, minMarginOf } from '../futuresTerms';
import { moveMoney, readTransfer } from '../positionBook';
import { aboveMaximumError } from '../shares';
import { createPendingChanges } from './atPrices';
import type { Change, Leg } from './futuresLeg';
import type { liquidationPricesOf } from './liquidationPrices';
import { applyPlan, type Plan, planToWire, reasonIn } from './plan';

/** Minimum profit for reinvesting, relative to the investment. */
const minReinvestment = money('0.002');

export const liquidationPricesToWire = (
  { up, down }: ReturnType<typeof liquidationPricesOf>,
  suffix = '',
) => ({
  [`estimate_liquidation_price_up${suffix}`]: formatMoney(up),
  [`estimate_liquidation_price_down${suffix}`]: formatMoney(down),
});

/** Previews are also GET requests, whose parameters are texts. */
const isTrue = (value: unknown) => value === true || value === 'true';

/**
 * Actions on a running futures grid. Each is planned first, so that actions and their previews apply the same rules. The reasons
 * are spelled like those of the servers.
 *
 * `leg` is the grid. `leg.make` applies a change, and `leg.after` returns the state that the grid would have after it, or its
 * current state without a change: `worth` is the total value, `needed` the initial margin of the position.
 */
export const createFuturesChanges = (
  positions: Positions,
  desk: TradingDesk,
  leg: Leg,
): Required<Pick<Bot, 'actions' | 'checks'>> & { record: () => object } => {
  const { pair, core } = desk;
  /** Changes that wait for a price: "in" adds an investment, "out" reduces the position. The callback records those that fail. */
  const atPrices = createPendingChanges(desk, (reason, { quote_investment = '0' }) =>
    leg.recordChange('invest_in_trigger', { status: 'error', reason, quote_investment }, () => {}),
  );

  const estimatesOf = (stateAfter: ReturnType<Leg['after']>) => ({
    ...liquidationPricesToWire(leg.after().liquidationPrices),
    ...liquidationPricesToWire(stateAfter.liquidationPrices, '_after'),
    estimate_position_after: formatMoney(stateAfter.position.size),
    estimate_position_open_price_after: formatMoney(stateAfter.position.entry),
  });

  /** Checks and previews changes of the range, investment or extra margin. */
  const planChange = (change: Change): Omit<Plan, 'make'> => {
    const { investment: addedInvestment = 0n, margin = 0n, range, isReinvesting } = change;
    const stateAfter = leg.after(change);
    const minimum = minMarginOf(stateAfter.rules, pair, core);
    const maxInvestment = maxPositionValueAt(pair, leg.leverage()) / BigInt(leg.leverage());
    // Changes need more money if the position has lost more than half of its initial margin.
    const missingMargin = zeroIfNegative(stateAfter.needed / 2n - stateAfter.worth);
    const isOnlyReinvesting = isReinvesting && !range && !addedInvestment && !margin;
    // The first true condition becomes the reason.
    const reason = reasonIn({
      INVALID_STATUS: leg.isClosing(),
      V_TRADING_BOT_FUTURE_GRID_MOVE_ENABLE: range && Number(stateAfter.rules.moving_trailing_up_param) > 0,
      PROFIT_LESS_THAN_ZERO: isOnlyReinvesting && leg.gained() <= 0n,
      PROFIT_TOO_SMALL_FOR_REINVEST:
        isOnlyReinvesting && leg.gained() < multiply(stateAfter.invested, minReinvestment),
      LESS_THAN_MIN_INVESTMENT: stateAfter.invested < minimum,
      [range ? 'GREATE_THAN_MAX_INVESTMENT' : 'EXCEED_NOTIONAL_LIMIT']: stateAfter.invested > maxInvestment,
      MARGIN_NOT_ENOUGH: missingMargin > 0n,
      INSUFFICIENT_BALANCE: addedInvestment + margin > desk.userAvailable(pair.quote),
    });
    return {
      reason,
      answer: {
        // Limits of the added investment, which `stateAfter.invested` includes.
        min_investment: formatMoney(zeroIfNegative(minimum - stateAfter.invested + addedInvestment)),
        max_investment: formatMoney(zeroIfNegative(maxInvestment - stateAfter.invested + addedInvestment)),
        estimate_investment: formatMoney(addedInvestment),
        estimate_extra_margin: formatMoney(margin),
        additional_investment: formatMoney(missingMargin),
        quote_investment_after: formatMoney(stateAfter.invested),
        ...estimatesOf(stateAfter),
      },
    };
  };

  const planAdjustment = (body: JsonObject): Plan => {
    const { rules } = leg.after();
    const range = ['top', 'bottom', 'row']
      .filter((name) => body[name] && Number(body[name]) !== Number(rules[name]))
      .map((name) => [name, body[name]] as const);
    const [investment, margin] = [investmentOf(body), extraMarginOf(body)];
    // `no_reset_investment` keeps the investment as it is, without the profit or loss so far.
    const isReinvesting = body.is_reinvest === true && body.no_reset_investment !== true;
    const change = {
      investment,
      margin,
      isReinvesting,
      range: range.length ? Object.fromEntries(range) : undefined,
    };
    const make = () => {
      // Replaces an addition that waits for its price.
      atPrices.cancel('in');
      const totalAmount = investment + margin;
      const transferResult = totalAmount ? moveMoney(positions, desk, 'investment', totalAmount) : {};
      const details = {
        // Includes reinvested profit, and is negative for a loss.
        quote_investment: formatMoney(leg.after(change).invested - leg.investment()),
        extra_margin: formatMoney(margin),
        ...change.range,
      };
      leg.recordChange('adjust_params', { ...details, is_reinvest: isReinvesting }, () => leg.make(change));
      return transferResult;
    };
    try {
      return { ...planChange(change), make };
    } catch (error) {
      if (!(error instanceof RejectedRequestError) || !change.range) throw error;
      return { reason: 'PRICE_RANGE_INVAILD', answer: {}, make };
    }
  };
  const adjust = (body: JsonObject): Plan => {
    const plan = planAdjustment(body);
    if (body.type !== 'invest_in_trigger') return plan;
    return {
      ...plan,
      // The balance is checked when the price is reached.
      reason: plan.reason === 'INSUFFICIENT_BALANCE' ? undefined : plan.reason,
      make: () => atPrices.wait('in', body, () => applyPlan(planAdjustment(body))),
    };
  };

  /**
   * Closes a part of the position. The user receives the investment of that part with its profit or loss, at the latest price
   * or estimated for another one.
   */
  const planReduction = ({ amount, skip_loss_check }: JsonObject, price = desk.price()): Plan => {
    const [{ invested, rules }, closedAmount] = [leg.after(), parseMoney(amount) ?? 0n];
    const positionSize = absolute(leg.book.size());
    const spareInvestment = zeroIfNegative(invested - minMarginOf(rules, pair, core));
    const maxAmount = roundDown((positionSize * spareInvestment) / invested, pair.amountDecimals);
    const closedInvestment = positionSize ? (invested * closedAmount) / positionSize : 0n;
    const change = { investment: -minOf(closedInvestment, invested), closedAmount };
    // `leg.after` calculates with the latest price. For another one, the closed part has this additional profit.
    const additionalProfit = multiply(
      price - desk.price(),
      leg.book.size() < 0n ? -closedAmount : closedAmount,
    );
    // `position.result` is the profit or loss of the closed part, after the fee.
    const closingProfit = leg.after(change).position.result + additionalProfit;
    const returnedAmount = zeroIfNegative(closedInvestment + closingProfit);
    // `change` only removes the investment of the closed part, but its profit or loss is paid out, too.
    const stateAfter = leg.after({ ...change, profit: returnedAmount - closedInvestment });
    const reason = reasonIn({
      INVALID_STATUS: leg.isPaused() || leg.isClosing(),
      POSITION_TOO_SMALL: !maxAmount,
      REDUCE_TOOM_SMALL: closedAmount < smallestStep(pair.amountDecimals),
      REDUCE_TOO_MUCH: closedAmount > maxAmount,
      LOSS_GTE_INVESTMENT: !returnedAmount && !isTrue(skip_loss_check),
    });
    return {
      reason,
      answer: {
        min_amount: formatMoney(smallestStep(pair.amountDecimals)),
        max_amount: formatMoney(maxAmount),
        estimate_investment: formatMoney(closedInvestment),
        estimate_pnl: formatMoney(closingProfit),
        estimate_return: formatMoney(returnedAmount),
        ...estimatesOf(stateAfter),
      },
      make: () => {
        const profitBefore = leg.book.settled();
        leg.recordChange('partial_liquidation', { quote_investment: formatMoney(-closedInvestment) }, () =>
          leg.make({ investment: -closedInvestment, closedAmount }),
        );
        const paidAmount = zeroIfNegative(closedInvestment + leg.book.settled() - profitBefore);
        const transferResult = paidAmount ? moveMoney(positions, desk, 'investment', -paidAmount) : {};
        // The investment is reduced by the closed part. The difference to the paid amount is profit or loss.
        leg.payOut(paidAmount - closedInvestment);
        return transferResult;
      },
    };
  };
  const reduce = (body: JsonObject): Plan => {
    // The price at which the position is reduced. Without one, this happens immediately.
    const condition = parseMoney(body.condition);
    if (!condition) return planReduction(body);
    const plan = planReduction(body, condition);
    const { up, down } = leg.after().liquidationPrices;
    const liquidationReason =
      (up && condition > up && 'CONDITION_GREATER_THAN_LIQUIDATION_PRICE') ||
      (down && condition < down && 'CONDITION_LESS_THAN_LIQUIDATION_PRICE');
    return {
      ...plan,
      reason: liquidationReason || plan.reason,
      // The loss was already checked above, for this price.
      make: () =>
        atPrices.wait('out', body, () => applyPlan(planReduction({ ...body, skip_loss_check: true }))),
    };
  };

  /** Changes the leverage without changing the position, so a lower leverage needs a higher investment. */
  const changeLeverage = ({ leverage }: JsonObject): Plan => {
    const [newLeverage, oldLeverage, { invested }] = [Number(leverage), leg.leverage(), leg.after()];
    const isAllowed =
      Number.isInteger(newLeverage) && newLeverage >= 1 && newLeverage <= highestLeverageOf(pair);
    if (!isAllowed || newLeverage === oldLeverage)
      return { reason: 'INVALID_LEVERAGE', answer: {}, make: () => {} };
    const total = invested * BigInt(oldLeverage);
    // Rounded up, so that the grid keeps its size.
    const addedInvestment = (total + BigInt(newLeverage) - 1n) / BigInt(newLeverage) - invested;
    const change = { leverage: newLeverage, investment: addedInvestment };
    const stateAfter = leg.after(change);
    const reason = reasonIn({
      INVALID_STATUS: leg.isClosing(),
      INVALID_LEVERAGE: total > maxPositionValueAt(pair, newLeverage),
      INSUFFICIENT_BALANCE: addedInvestment > desk.userAvailable(pair.quote),
      DELTA_QUOTE_INVETMENT_TOO_SMALL: addedInvestment < 0n && stateAfter.worth < stateAfter.needed,
    });
    return {
      reason,
      answer: { delta_quote_investment: formatMoney(addedInvestment), ...estimatesOf(stateAfter) },
      make: () => {
        const transferResult = moveMoney(positions, desk, 'investment', addedInvestment);
        leg.recordChange('adjust_params', { quote_investment: formatMoney(addedInvestment) }, () =>
          leg.make(change),
        );
        return transferResult;
      },
    };
  };

  const maxWithdrawal = {
    profit: leg.extractable,
    margin: () => minOf(leg.after().margin, leg.spare()),
    investment: leg.spare,
  };
  /** The amount is negative for withdrawals. */
  const transfer = ({ type, amount }: ReturnType<typeof readTransfer>) => {
    const maxAmount = maxWithdrawal[type]();
    if (!amount || -amount > maxAmount) throw aboveMaximumError(maxAmount);
    if (type === 'profit' && amount > 0n) throw new RejectedRequestError(-1, 'a profit only goes out');
    const change = type === 'profit' ? { profit: -amount } : { [type]: amount };
    const { reason, answer } = type === 'investment' ? planChange(change) : { answer: {} };
    return applyPlan({
      reason,
      answer,
      make: () => {
        const transferResult = moveMoney(positions, desk, type, amount);
        leg.make(change);
        return transferResult;
      },
    });
  };

  /** Margin can be paid with another coin, which is exchanged first. */
  const readPaidTransfer = (body: JsonObject) => {
    const requestedTransfer = readTransfer(body);
    const isPaidInOtherCoin =
      requestedTransfer.type === 'margin' &&
      requestedTransfer.amount > 0n &&
      body.coin &&
      body.coin !== pair.quote;
    return isPaidInOtherCoin
      ? { ...requestedTransfer, amount: desk.buyQuote(requestedTransfer.amount, String(body.coin)) }
      : requestedTransfer;
  };

  // Some requests have the direction in `type`.
  const checkMargin = ({ type, direction = type, extra_margin }: JsonObject) => {
    const amount = parseMoney(extra_margin) ?? 0n;
    const isOut = direction === 'out';
    return planToWire({
      // The preview doesn't know which coin the user will pay with, so it can't check the balance.
      reason: isOut && amount > maxWithdrawal.margin() ? 'MARGIN_NOT_ENOUGH' : undefined,
      answer: {
        max_amount: formatMoney(maxWithdrawal.margin()),
        ...estimatesOf(leg.after({ margin: isOut ? -amount : amount })),
      },
    });
  };
  const checkProfit = ({ profit }: JsonObject) => {
    const [amount, maxAmount] = [parseMoney(profit) ?? 0n, leg.extractable()];
    return planToWire({
      reason: amount > maxAmount ? 'PROFIT_TOO_SMALL' : undefined,
      answer: { max_amount: formatMoney(maxAmount), ...estimatesOf(leg.after({ profit: amount })) },
    });
  };
  const checkPause = ({ type }: JsonObject) => {
    const isPausing = type !== 'resume';
    return planToWire({
      reason:
        leg.isPaused() === isPausing || !leg.hasStarted() || leg.isClosing() ? 'INVALID_STATUS' : undefined,
      answer: estimatesOf(leg.after({ isPaused: isPausing })),
    });
  };

  return {
    record: atPrices.record,
    checks: {
      adjust_params: (body) => planToWire(adjust(body)),
      reduce: (body) => planToWire(reduce(body)),
      leverage: (body) => planToWire(changeLeverage(body)),
      margin_transfer: checkMargin,
      profit_transfer: checkProfit,
      pause_resume: checkPause,
    },
    actions: {
      adjust_params: (body) => applyPlan(adjust(body)),
      reduce: (body) => applyPlan(reduce(body)),
      leverage: (body) => applyPlan(changeLeverage(body)),
      transfer: (body) => transfer(readPaidTransfer(body)),
      take_profit: () => transfer({ type: 'profit', amount: -leg.extractable() }),
      cancel_triggers: ({ direction }) => {
        const directions = (['in', 'out'] as const).filter(
          (changeDirection) => !direction || changeDirection === direction,
        );
        // Not `some`, which would stop after the first cancelled change.
        if (!directions.map(atPrices.cancel).includes(true))
          throw new RejectedRequestError(-3004, 'nothing waits for a price');
      },
    },
  };
};

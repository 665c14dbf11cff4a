import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Item } from '../../../market/wire';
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
import { createAtPrices } from './atPrices';
import type { Change, Leg } from './futuresLeg';
import type { lastPricesOf } from './lastPrices';
import { applyPlan, type Plan, planToWire, reasonIn } from './plan';

/** Minimum profit for reinvesting, relative to the investment. */
const minReinvestment = money('0.002');

export const lastPricesToWire = ({ up, down }: ReturnType<typeof lastPricesOf>, when = '') => ({
  [`estimate_liquidation_price_up${when}`]: formatMoney(up),
  [`estimate_liquidation_price_down${when}`]: formatMoney(down),
});

const isYes = (value: unknown) => value === true || value === 'true';

/** Actions on a running futures grid. Each is planned first, so that actions and their previews apply the same rules. */
export const createFuturesChanges = (
  positions: Positions,
  desk: TradingDesk,
  leg: Leg,
): Required<Pick<Bot, 'actions' | 'checks'>> & { record: () => object } => {
  const { pair, core } = desk;
  const atPrices = createAtPrices(desk, (reason, { quote_investment = '0' }) =>
    leg.recordChange('invest_in_trigger', { status: 'error', reason, quote_investment }, () => {}),
  );

  const estimatesOf = (next: ReturnType<Leg['after']>) => ({
    ...lastPricesToWire(leg.after().lastPrices),
    ...lastPricesToWire(next.lastPrices, '_after'),
    estimate_position_after: formatMoney(next.position.size),
    estimate_position_open_price_after: formatMoney(next.position.entry),
  });

  const planChange = (change: Change): Omit<Plan, 'make'> => {
    const { investment: added = 0n, margin = 0n, range, isReinvesting } = change;
    const next = leg.after(change);
    const minimum = minMarginOf(next.rules, pair, core);
    const maxInvestment = maxPositionValueAt(pair, leg.leverage()) / BigInt(leg.leverage());
    // Changes need more money if the position has lost more than half of its initial margin.
    const missing = zeroIfNegative(next.needed / 2n - next.worth);
    const isOnlyReinvesting = isReinvesting && !range && !added && !margin;
    const reason = reasonIn({
      V_TRADING_BOT_FUTURE_GRID_MOVE_ENABLE: range && Number(next.rules.moving_trailing_up_param) > 0,
      PROFIT_LESS_THAN_ZERO: isOnlyReinvesting && leg.gained() <= 0n,
      PROFIT_TOO_SMALL_FOR_REINVEST:
        isOnlyReinvesting && leg.gained() < multiply(next.invested, minReinvestment),
      LESS_THAN_MIN_INVESTMENT: next.invested < minimum,
      [range ? 'GREATE_THAN_MAX_INVESTMENT' : 'EXCEED_NOTIONAL_LIMIT']: next.invested > maxInvestment,
      MARGIN_NOT_ENOUGH: missing > 0n,
      INSUFFICIENT_BALANCE: added + margin > desk.available(pair.quote),
    });
    return {
      reason,
      answer: {
        min_investment: formatMoney(zeroIfNegative(minimum - next.invested + added)),
        max_investment: formatMoney(zeroIfNegative(maxInvestment - next.invested + added)),
        estimate_investment: formatMoney(added),
        estimate_extra_margin: formatMoney(margin),
        additional_investment: formatMoney(missing),
        quote_investment_after: formatMoney(next.invested),
        ...estimatesOf(next),
      },
    };
  };

  const planAdjustment = (body: Item): Plan => {
    const { rules } = leg.after();
    const range = ['top', 'bottom', 'row']
      .filter((name) => body[name] && Number(body[name]) !== Number(rules[name]))
      .map((name) => [name, body[name]] as const);
    const [investment, margin] = [investmentOf(body), extraMarginOf(body)];
    const isReinvesting = body.is_reinvest === true && body.no_reset_investment !== true;
    const change = {
      investment,
      margin,
      isReinvesting,
      range: range.length ? Object.fromEntries(range) : undefined,
    };
    const make = () => {
      atPrices.cancel('in');
      const sum = investment + margin;
      const moved = sum ? moveMoney(positions, desk, 'investment', sum) : {};
      const details = {
        quote_investment: formatMoney(investment),
        extra_margin: formatMoney(margin),
        ...change.range,
      };
      leg.recordChange('adjust_params', { ...details, is_reinvest: isReinvesting }, () => leg.make(change));
      positions.changed(desk.ledgerAccount);
      return moved;
    };
    try {
      return { ...planChange(change), make };
    } catch (error) {
      if (!(error instanceof RejectedRequestError) || !change.range) throw error;
      return { reason: 'PRICE_RANGE_INVAILD', answer: {}, make };
    }
  };
  const adjust = (body: Item): Plan => {
    const plan = planAdjustment(body);
    if (body.type !== 'invest_in_trigger') return plan;
    return {
      ...plan,
      // The balance is checked when the price is reached.
      reason: plan.reason === 'INSUFFICIENT_BALANCE' ? undefined : plan.reason,
      make: () =>
        atPrices.wait('in', body, () => applyPlan(planAdjustment({ ...body, type: 'adjust_params' }))),
    };
  };

  /**
   * Closes a part of the position. The user receives the investment of that part with its profit or loss, at the latest price
   * or estimated for another one.
   */
  const planReduction = ({ amount, skip_loss_check }: Item, price = desk.price()): Plan => {
    const [{ invested, rules }, wanted] = [leg.after(), parseMoney(amount) ?? 0n];
    const held = absolute(leg.book.size());
    const spare = zeroIfNegative(invested - minMarginOf(rules, pair, core));
    const maxInvestment = roundDown((held * spare) / invested, pair.amountDecimals);
    const part = held ? (invested * wanted) / held : 0n;
    const change = { investment: -minOf(part, invested) };
    const priceDifference = multiply(price - desk.price(), leg.book.size() < 0n ? -wanted : wanted);
    const result = leg.after(change).position.result + priceDifference;
    const returned = zeroIfNegative(part + result);
    const next = leg.after({ ...change, profit: returned - part });
    const reason = reasonIn({
      INVALID_STATUS: leg.isPaused(),
      POSITION_TOO_SMALL: !maxInvestment,
      REDUCE_TOOM_SMALL: wanted < smallestStep(pair.amountDecimals),
      REDUCE_TOO_MUCH: wanted > maxInvestment,
      LOSS_GTE_INVESTMENT: !returned && !isYes(skip_loss_check),
    });
    return {
      reason,
      answer: {
        min_amount: formatMoney(smallestStep(pair.amountDecimals)),
        max_amount: formatMoney(maxInvestment),
        estimate_investment: formatMoney(part),
        estimate_pnl: formatMoney(result),
        estimate_return: formatMoney(returned),
        ...estimatesOf(next),
      },
      make: () => {
        const before = leg.book.settled();
        leg.recordChange('partial_liquidation', { quote_investment: formatMoney(-part) }, () =>
          leg.make({ investment: -part }),
        );
        const paid = zeroIfNegative(part + leg.book.settled() - before);
        const moved = paid ? moveMoney(positions, desk, 'investment', -paid) : {};
        // The investment is reduced by the closed part. The difference to the paid amount is profit or loss.
        leg.payOut(paid - part);
        return moved;
      },
    };
  };
  const reduce = (body: Item): Plan => {
    const condition = parseMoney(body.condition);
    if (!condition) return planReduction(body);
    const plan = planReduction(body, condition);
    const { up, down } = leg.after().lastPrices;
    const isLost =
      (up && condition > up && 'CONDITION_GREATER_THAN_LIQUIDATION_PRICE') ||
      (down && condition < down && 'CONDITION_LESS_THAN_LIQUIDATION_PRICE');
    return {
      ...plan,
      reason: isLost || plan.reason,
      make: () =>
        atPrices.wait('out', body, () => applyPlan(planReduction({ ...body, skip_loss_check: true }))),
    };
  };

  /** Changes the leverage without changing the position, so a lower one needs a higher investment. */
  const changeLeverage = ({ leverage }: Item): Plan => {
    const [wanted, old, { invested }] = [Number(leverage), leg.leverage(), leg.after()];
    const isKnown = Number.isInteger(wanted) && wanted >= 1 && wanted <= highestLeverageOf(pair);
    if (!isKnown || wanted === old) return { reason: 'INVALID_LEVERAGE', answer: {}, make: () => {} };
    const total = invested * BigInt(old);
    // Rounded up, so that the grid keeps its size.
    const delta = (total + BigInt(wanted) - 1n) / BigInt(wanted) - invested;
    const change = { leverage: wanted, investment: delta };
    const next = leg.after(change);
    const reason = reasonIn({
      INVALID_LEVERAGE: total > maxPositionValueAt(pair, wanted),
      INSUFFICIENT_BALANCE: delta > desk.available(pair.quote),
      DELTA_QUOTE_INVETMENT_TOO_SMALL: delta < 0n && next.worth < next.needed,
    });
    return {
      reason,
      answer: { delta_quote_investment: formatMoney(delta), ...estimatesOf(next) },
      make: () => {
        const moved = moveMoney(positions, desk, 'investment', delta);
        leg.recordChange('adjust_params', { quote_investment: formatMoney(delta) }, () => leg.make(change));
        positions.changed(desk.ledgerAccount);
        return moved;
      },
    };
  };

  const maxWithdrawal = {
    profit: leg.extractable,
    margin: () => minOf(leg.after().margin, leg.spare()),
    investment: leg.spare,
  };
  const transfer = ({ type, amount }: ReturnType<typeof readTransfer>) => {
    const maxInvestment = maxWithdrawal[type]();
    if (!amount || -amount > maxInvestment) throw aboveMaximumError(maxInvestment);
    if (type === 'profit' && amount > 0n) throw new RejectedRequestError(-1, 'a profit only goes out');
    const change = type === 'profit' ? { profit: -amount } : { [type]: amount };
    const { reason, answer } = type === 'investment' ? planChange(change) : { answer: {} };
    return applyPlan({
      reason,
      answer,
      make: () => {
        const moved = moveMoney(positions, desk, type, amount);
        leg.make(change);
        return moved;
      },
    });
  };

  /** Margin can be paid with another coin, which is exchanged first. */
  const readPaidTransfer = (body: Item) => {
    const wanted = readTransfer(body);
    const isOther = wanted.type === 'margin' && wanted.amount > 0n && body.coin && body.coin !== pair.quote;
    return isOther ? { ...wanted, amount: desk.buyQuote(wanted.amount, String(body.coin)) } : wanted;
  };

  const checkMargin = ({ type, direction = type, extra_margin }: Item) => {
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
  const checkProfit = ({ profit }: Item) => {
    const [amount, maxInvestment] = [parseMoney(profit) ?? 0n, leg.extractable()];
    return planToWire({
      reason: amount > maxInvestment ? 'PROFIT_TOO_SMALL' : undefined,
      answer: { max_amount: formatMoney(maxInvestment), ...estimatesOf(leg.after({ profit: amount })) },
    });
  };
  const checkPause = ({ type }: Item) => {
    const isPausing = type !== 'resume';
    return planToWire({
      reason: leg.isPaused() === isPausing || !leg.hasStarted() ? 'INVALID_STATUS' : undefined,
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
        const ways = (['in', 'out'] as const).filter((way) => !direction || way === direction);
        if (!ways.map(atPrices.cancel).includes(true))
          throw new RejectedRequestError(-3004, 'nothing waits for a price');
      },
    },
  };
};

import { Refusal } from '../../../account/Refusal';
import type { Item } from '../../../market/wire';
import type { Bot, Desk } from '../../bots/bot';
import type { Positions } from '../../futures/positions';
import { highestLeverageOf, maxPositionValueAt } from '../../futures/tiers';
import { absolute, cut, least, money, positive, readMoney, smallest, textOf, times } from '../../money';
import { moveMoney, readTransfer } from '../futuresBook';
import { extraMarginOf, investmentOf, leastMarginOf } from '../futuresTerms';
import { tooMuch } from '../shares';
import { createAtPrices } from './atPrices';
import type { Change, Leg } from './futuresLeg';
import type { lastPricesOf } from './lastPrices';
import { carryOut, type Plan, reasonIn, verdictOf } from './plan';

/** Of the investment: less profit is not worth laying the grid anew. */
const leastReinvested = money('0.002');

export const lastPricesToWire = ({ up, down }: ReturnType<typeof lastPricesOf>, when = '') => ({
  [`estimate_liquidation_price_up${when}`]: textOf(up),
  [`estimate_liquidation_price_down${when}`]: textOf(down),
});

const isYes = (value: unknown) => value === true || value === 'true';

/** All that can be changed of a running futures grid. Each change obeys the check that stands beside it. */
export const createFuturesChanges = (
  positions: Positions,
  desk: Desk,
  leg: Leg,
): Required<Pick<Bot, 'actions' | 'checks'>> & { record: () => object } => {
  const { pair, core } = desk;
  const atPrices = createAtPrices(desk, (reason, { quote_investment = '0' }) =>
    leg.noting('invest_in_trigger', { status: 'error', reason, quote_investment }, () => {}),
  );

  const estimatesOf = (next: ReturnType<Leg['after']>) => ({
    ...lastPricesToWire(leg.after().lastPrices),
    ...lastPricesToWire(next.lastPrices, '_after'),
    estimate_position_after: textOf(next.position.size),
    estimate_position_open_price_after: textOf(next.position.entry),
  });

  const planChange = (change: Change): Omit<Plan, 'make'> => {
    const { investment: added = 0n, margin = 0n, range, isReinvesting } = change;
    const next = leg.after(change);
    const minimum = leastMarginOf(next.rules, pair, core);
    const most = maxPositionValueAt(pair, leg.leverage()) / BigInt(leg.leverage());
    // A position may lose half of what opening it takes, before it needs more money to be changed.
    const missing = positive(next.needed / 2n - next.worth);
    const isOnlyReinvesting = isReinvesting && !range && !added && !margin;
    const reason = reasonIn({
      V_TRADING_BOT_FUTURE_GRID_MOVE_ENABLE: range && Number(next.rules.moving_trailing_up_param) > 0,
      PROFIT_LESS_THAN_ZERO: isOnlyReinvesting && leg.gained() <= 0n,
      PROFIT_TOO_SMALL_FOR_REINVEST:
        isOnlyReinvesting && leg.gained() < times(next.invested, leastReinvested),
      LESS_THAN_MIN_INVESTMENT: next.invested < minimum,
      [range ? 'GREATE_THAN_MAX_INVESTMENT' : 'EXCEED_NOTIONAL_LIMIT']: next.invested > most,
      MARGIN_NOT_ENOUGH: missing > 0n,
      INSUFFICIENT_BALANCE: added + margin > desk.available(pair.quote),
    });
    return {
      reason,
      answer: {
        min_investment: textOf(positive(minimum - next.invested + added)),
        max_investment: textOf(positive(most - next.invested + added)),
        estimate_investment: textOf(added),
        estimate_extra_margin: textOf(margin),
        additional_investment: textOf(missing),
        quote_investment_after: textOf(next.invested),
        ...estimatesOf(next),
      },
    };
  };

  const adjustNow = (body: Item): Plan => {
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
      const about = { quote_investment: textOf(investment), extra_margin: textOf(margin), ...change.range };
      leg.noting('adjust_params', { ...about, is_reinvest: isReinvesting }, () => leg.make(change));
      positions.changed(desk.ledgerAccount);
      return moved;
    };
    try {
      return { ...planChange(change), make };
    } catch (error) {
      if (!(error instanceof Refusal) || !change.range) throw error;
      return { reason: 'PRICE_RANGE_INVAILD', answer: {}, make };
    }
  };
  const adjust = (body: Item): Plan => {
    const plan = adjustNow(body);
    if (body.type !== 'invest_in_trigger') return plan;
    return {
      ...plan,
      // The user's money is looked at once the price is there, not yet now.
      reason: plan.reason === 'INSUFFICIENT_BALANCE' ? undefined : plan.reason,
      make: () => atPrices.wait('in', body, () => carryOut(adjustNow({ ...body, type: 'adjust_params' }))),
    };
  };

  /**
   * Closes a part of the position, and pays what has stood under it, with what that part has gained or lost: at the latest
   * price, or as far as can be said for another one.
   */
  const reduceNow = ({ amount, skip_loss_check }: Item, price = desk.price()): Plan => {
    const [{ invested, rules }, wanted] = [leg.after(), readMoney(amount) ?? 0n];
    const held = absolute(leg.book.size());
    const spare = positive(invested - leastMarginOf(rules, pair, core));
    const most = cut((held * spare) / invested, pair.amountDecimals);
    const part = held ? (invested * wanted) / held : 0n;
    const change = { investment: -least(part, invested) };
    const further = times(price - desk.price(), leg.book.size() < 0n ? -wanted : wanted);
    const result = leg.after(change).position.result + further;
    const returned = positive(part + result);
    const next = leg.after({ ...change, profit: returned - part });
    const reason = reasonIn({
      INVALID_STATUS: leg.isPaused(),
      POSITION_TOO_SMALL: !most,
      REDUCE_TOOM_SMALL: wanted < smallest(pair.amountDecimals),
      REDUCE_TOO_MUCH: wanted > most,
      LOSS_GTE_INVESTMENT: !returned && !isYes(skip_loss_check),
    });
    return {
      reason,
      answer: {
        min_amount: textOf(smallest(pair.amountDecimals)),
        max_amount: textOf(most),
        estimate_investment: textOf(part),
        estimate_pnl: textOf(result),
        estimate_return: textOf(returned),
        ...estimatesOf(next),
      },
      make: () => {
        const before = leg.book.settled();
        leg.noting('partial_liquidation', { quote_investment: textOf(-part) }, () =>
          leg.make({ investment: -part }),
        );
        const paid = positive(part + leg.book.settled() - before);
        const moved = paid ? moveMoney(positions, desk, 'investment', -paid) : {};
        // The investment shrinks by the part that was closed. What that part has gained or lost doesn't count here.
        leg.payOut(paid - part);
        return moved;
      },
    };
  };
  const reduce = (body: Item): Plan => {
    const condition = readMoney(body.condition);
    if (!condition) return reduceNow(body);
    const plan = reduceNow(body, condition);
    const { up, down } = leg.after().lastPrices;
    const isLost =
      (up && condition > up && 'CONDITION_GREATER_THAN_LIQUIDATION_PRICE') ||
      (down && condition < down && 'CONDITION_LESS_THAN_LIQUIDATION_PRICE');
    return {
      ...plan,
      reason: isLost || plan.reason,
      make: () => atPrices.wait('out', body, () => carryOut(reduceNow({ ...body, skip_loss_check: true }))),
    };
  };

  /** The position stays; at a lower leverage more money has to lie under it. */
  const changeLeverage = ({ leverage }: Item): Plan => {
    const [wanted, old, { invested }] = [Number(leverage), leg.leverage(), leg.after()];
    const isKnown = Number.isInteger(wanted) && wanted >= 1 && wanted <= highestLeverageOf(pair);
    if (!isKnown || wanted === old) return { reason: 'INVALID_LEVERAGE', answer: {}, make: () => {} };
    const total = invested * BigInt(old);
    // Rounded up, so that the grid stays as large as it is.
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
      answer: { delta_quote_investment: textOf(delta), ...estimatesOf(next) },
      make: () => {
        const moved = moveMoney(positions, desk, 'investment', delta);
        leg.noting('adjust_params', { quote_investment: textOf(delta) }, () => leg.make(change));
        positions.changed(desk.ledgerAccount);
        return moved;
      },
    };
  };

  const mostOut = {
    profit: leg.extractable,
    margin: () => least(leg.after().margin, leg.spare()),
    investment: leg.spare,
  };
  const transfer = ({ type, amount }: ReturnType<typeof readTransfer>) => {
    const most = mostOut[type]();
    if (!amount || -amount > most) throw tooMuch(most);
    if (type === 'profit' && amount > 0n) throw new Refusal(-1, 'a profit only goes out');
    const change = type === 'profit' ? { profit: -amount } : { [type]: amount };
    const { reason, answer } = type === 'investment' ? planChange(change) : { answer: {} };
    return carryOut({
      reason,
      answer,
      make: () => {
        const moved = moveMoney(positions, desk, type, amount);
        leg.make(change);
        return moved;
      },
    });
  };

  /** Margin can be paid with another coin, for which the grid's own is bought first. */
  const readPaid = (body: Item) => {
    const wanted = readTransfer(body);
    const isOther = wanted.type === 'margin' && wanted.amount > 0n && body.coin && body.coin !== pair.quote;
    return isOther ? { ...wanted, amount: desk.buyQuote(wanted.amount, String(body.coin)) } : wanted;
  };

  const checkMargin = ({ type, direction = type, extra_margin }: Item) => {
    const amount = readMoney(extra_margin) ?? 0n;
    const isOut = direction === 'out';
    return verdictOf({
      // With which coin it is paid isn't known here.
      reason: isOut && amount > mostOut.margin() ? 'MARGIN_NOT_ENOUGH' : undefined,
      answer: {
        max_amount: textOf(mostOut.margin()),
        ...estimatesOf(leg.after({ margin: isOut ? -amount : amount })),
      },
    });
  };
  const checkProfit = ({ profit }: Item) => {
    const [amount, most] = [readMoney(profit) ?? 0n, leg.extractable()];
    return verdictOf({
      reason: amount > most ? 'PROFIT_TOO_SMALL' : undefined,
      answer: { max_amount: textOf(most), ...estimatesOf(leg.after({ profit: amount })) },
    });
  };
  const checkPause = ({ type }: Item) => {
    const isPausing = type !== 'resume';
    return verdictOf({
      reason: leg.isPaused() === isPausing || !leg.hasBegun() ? 'INVALID_STATUS' : undefined,
      answer: estimatesOf(leg.after({ isPaused: isPausing })),
    });
  };

  return {
    record: atPrices.record,
    checks: {
      adjust_params: (body) => verdictOf(adjust(body)),
      reduce: (body) => verdictOf(reduce(body)),
      leverage: (body) => verdictOf(changeLeverage(body)),
      margin_transfer: checkMargin,
      profit_transfer: checkProfit,
      pause_resume: checkPause,
    },
    actions: {
      adjust_params: (body) => carryOut(adjust(body)),
      reduce: (body) => carryOut(reduce(body)),
      leverage: (body) => carryOut(changeLeverage(body)),
      transfer: (body) => transfer(readPaid(body)),
      take_profit: () => transfer({ type: 'profit', amount: -leg.extractable() }),
      cancel_triggers: ({ direction }) => {
        const ways = (['in', 'out'] as const).filter((way) => !direction || way === direction);
        if (!ways.map(atPrices.cancel).includes(true)) throw new Refusal(-3004, 'nothing waits for a price');
      },
    },
  };
};

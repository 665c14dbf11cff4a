import { Refusal } from '../../account/Refusal';
import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import { type Core, dollarsOf } from '../core';
import { futuresFee } from '../futures/position';
import { maxPositionValueAt } from '../futures/tiers';
import { absolute, type Money, money, over, readMoney, smallest, sumOf, textOf, times } from '../money';
import { checkValue, leverageOf } from './futuresBook';
import { lastPricesOf, type Walker } from './futuresGrid/lastPrices';
import { tooLittle } from './shares';
import { evenLadders } from './spotGrid/ladders';

/** Reads how much money goes in. A minus is refused: it would take money out. */
const amountIn = (...given: unknown[]): Money => {
  const amount = given.map(readMoney).find(Boolean) ?? 0n;
  if (amount < 0n) throw new Refusal(-30002, 'invalid amount');
  return amount;
};
export const investmentOf = ({ quote_investment, quote_total_investment }: Item): Money =>
  amountIn(quote_investment, quote_total_investment);
export const extraMarginOf = ({ extra_margin_amount, extra_margin }: Item): Money =>
  amountIn(extra_margin_amount, extra_margin);

/** The smallest quantity that is traded: worth 5 USDT, or 5 of the money for practice, and no part of the smallest step. */
export const minQuantity = (core: Core, { quote, amountDecimals }: Pair, price: Money): Money => {
  const value = over(money(5), dollarsOf(core, quote) || money(1));
  const step = smallest(amountDecimals);
  const quantity = over(value, price);
  return quantity > step ? quantity : step;
};

/** The least margin with which a grid can trade. */
export const leastMarginOf = (request: Item, pair: Pair, core: Core): Money => {
  const price = readMoney(request.condition) || core.priceOf(pair);
  const budget = times(money(1_000_000), price);
  const ladder = evenLadders(request, pair).build(price, budget);
  const costOfOne = over(budget, ladder.held(ladder.count - 1));
  return times(costOfOne, minQuantity(core, pair, price)) / BigInt(leverageOf(request, pair));
};

/** Refuses a grid that can't trade with its money; answers the least that it needs. */
export const checkLeg = (request: Item, pair: Pair, core: Core): Money => {
  const [minimum, investment] = [leastMarginOf(request, pair, core), investmentOf(request)];
  if (investment < minimum) throw tooLittle(minimum);
  const leverage = leverageOf(request, pair);
  checkValue(pair, leverage, investment * BigInt(leverage));
  return minimum;
};

/**
 * A grid around a price, as large as its money allows, and what it holds there: a rising one what lies above the price, a
 * falling one owes what lies below it, and one without a direction begins with nothing and does both.
 */
export const layGrid = (rules: Item, pair: Pair, price: Money, budget: Money, openPrice = price) => {
  const build = (worth: Money) => evenLadders(rules, pair).build(price, worth > 0n ? worth : 0n);
  const first = build(budget);
  // A falling one owes all of it from now on, at a higher price than it buys at later. The fee is paid from the same money.
  const sold = rules.trend === 'short' ? first.held(0) - first.held(first.partsAt(price)) : 0n;
  const owed = times(times(price, sold), money(1) + futuresFee.taker * BigInt(leverageOf(rules, pair)));
  const ladder = owed > budget ? build(times(budget, over(budget, owed))) : first;
  // A fully hedged one owes for all of its coins, wherever the price is, and never trades again.
  const isStill = rules.cate_type === 'FULLY_HEDGING';
  const [parts, amount] = [isStill ? 0 : ladder.partsAt(price), ladder.held(ladder.count - 1)];
  const whole = { long: ladder.count, short: 0 }[String(rules.trend)] ?? ladder.partsAt(openPrice);
  return { ladder, parts, amount, isStill, size: amount * BigInt(whole - parts) };
};
export type Grid = ReturnType<typeof layGrid>;

export const walkerOf = (
  { ladder, parts, amount, isStill }: Omit<Grid, 'size'>,
  { size, entry }: Pick<Walker, 'size' | 'entry'>,
): Walker => ({
  size,
  entry,
  amount,
  below: Array.from({ length: parts }, (_, i) => ladder.line(parts - 1 - i) ?? 0n),
  above: Array.from(
    { length: isStill ? 0 : ladder.count - parts },
    (_, i) => ladder.line(parts + 1 + i) ?? 0n,
  ),
});

/** What one grid, or several on the same money, would need and hold, and where they would be lost. */
export const estimateGrids = (requests: readonly Item[], margin: Money, pair: Pair, core: Core) => {
  const minima = requests.map((request) => leastMarginOf(request, pair, core));
  const most = requests.map((request) => {
    const leverage = leverageOf(request, pair);
    return maxPositionValueAt(pair, leverage) / BigInt(leverage);
  });
  const price = readMoney(requests[0]?.condition) || core.priceOf(pair);
  const grids = requests.map((request) =>
    layGrid(request, pair, price, investmentOf(request) * BigInt(leverageOf(request, pair))),
  );
  const size = sumOf(grids, (grid) => grid.size);
  const fees = sumOf(grids, (grid) => times(times(price, absolute(grid.size)), futuresFee.taker));
  const invested = sumOf(requests, investmentOf);
  const held = sumOf(
    grids.map((grid, i) => times(price, absolute(grid.size)) / BigInt(leverageOf(requests[i] ?? {}, pair))),
    (value) => value,
  );
  const { up, down } = lastPricesOf({
    pair,
    price,
    money: invested + margin - fees,
    grids: grids.map((grid) => walkerOf(grid, { size: grid.size, entry: price })),
  });
  return {
    min_investment: textOf(sumOf(minima, (minimum) => minimum)),
    max_investment: textOf(sumOf(most, (value) => value)),
    per_volume: textOf(grids[0]?.amount ?? 0n),
    estimate_position: textOf(size),
    estimate_position_occupy_margin: textOf(held),
    estimate_order_occupy_margin: textOf(invested > held + fees ? invested - held - fees : 0n),
    estimate_fee: textOf(fees),
    estimate_extra_margin: textOf(margin),
    estimate_liquidation_price_up: textOf(up),
    estimate_liquidation_price_down: textOf(down),
  };
};

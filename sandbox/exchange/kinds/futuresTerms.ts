// Simulates the conditions for new futures grids.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import { type ExchangeCore, usdPriceOf } from '../core';
import { futuresFee } from '../futures/position';
import { maxPositionValueAt } from '../futures/tiers';
import {
  absolute,
  divide,
  formatMoney,
  type Money,
  money,
  multiply,
  parseMoney,
  smallestStep,
  sumOf,
} from '../money';
import { liquidationPricesOf, type SimulatedGrid } from './futuresGrid/liquidationPrices';
import { checkValue, leverageOf } from './positionBook';
import { belowMinimumError } from './shares';
import { evenLadders } from './spotGrid/ladders';

/** Parses the first valid amount. Rejects negative ones, which would withdraw money. */
const amountIn = (...values: unknown[]): Money => {
  const amount = values.map(parseMoney).find(Boolean) ?? 0n;
  if (amount < 0n) throw new RejectedRequestError(-30002, 'invalid amount');
  return amount;
};
export const investmentOf = ({ quote_investment, quote_total_investment }: JsonObject): Money =>
  amountIn(quote_investment, quote_total_investment);
export const extraMarginOf = ({ extra_margin_amount, extra_margin }: JsonObject): Money =>
  amountIn(extra_margin_amount, extra_margin);

/** The smallest tradable quantity: worth 5 USDT or 5 units of demo money, and at least one quantity step. */
export const minQuantity = (core: ExchangeCore, { quote, amountDecimals }: Pair, price: Money): Money => {
  const value = divide(money(5), usdPriceOf(core, quote) || money(1));
  const step = smallestStep(amountDecimals);
  const quantity = divide(value, price);
  return quantity > step ? quantity : step;
};

/** The smallest investment with which a grid can trade. */
export const minMarginOf = (request: JsonObject, pair: Pair, core: ExchangeCore): Money => {
  // A grid with a condition starts at that price.
  const price = parseMoney(request.condition) || core.priceOf(pair);
  // The required investment is scaled down from a grid with a large budget. `held(n)` is the coin amount of a grid with n buy
  // orders: with `count - 1`, the size of its only sell order.
  const budget = multiply(money(1_000_000), price);
  const ladder = evenLadders(request, pair).build(price, budget);
  const budgetPerCoin = divide(budget, ladder.held(ladder.count - 1));
  return multiply(budgetPerCoin, minQuantity(core, pair, price)) / BigInt(leverageOf(request, pair));
};

/** Validates the investment of a "leg": a single grid, or one side of a hedge. Returns the minimum. */
export const checkLeg = (request: JsonObject, pair: Pair, core: ExchangeCore): Money => {
  const [minimum, investment] = [minMarginOf(request, pair, core), investmentOf(request)];
  if (investment < minimum) throw belowMinimumError(minimum);
  const leverage = leverageOf(request, pair);
  checkValue(pair, leverage, investment * BigInt(leverage));
  return minimum;
};

/**
 * Creates a futures grid around a price, with the largest order size that its budget allows. Between two grid lines is a part,
 * which is bought at the lower line and sold at the higher one. `budget`: the investment times the leverage. `openPrice`: price at
 * which a neutral grid has no position.
 */
export const createFuturesGrid = (
  rules: JsonObject,
  pair: Pair,
  price: Money,
  budget: Money,
  openPrice = price,
) => {
  const build = (gridBudget: Money) =>
    evenLadders(rules, pair).build(price, gridBudget > 0n ? gridBudget : 0n);
  const fullGrid = build(budget);
  // A fully hedged grid is short for all of its coins at any price, and never trades again. In its coin-margined pair, such as
  // "USDT.PERP/BTC", this is a long position.
  const isHedged = rules.cate_type === 'FULLY_HEDGING';
  // The budget of a ladder includes the parts below the price at their own, lower lines. But short grids open a position for these
  // parts at the start, and fully hedged ones for all parts: at the current price, and with the fee from the same budget.
  const partsAtStartPrice = isHedged ? fullGrid.count : rules.trend === 'short' ? fullGrid.partsAt(price) : 0;
  const required = multiply(
    multiply(price, fullGrid.held(0) - fullGrid.held(partsAtStartPrice)),
    // The fee is paid from the investment, of which the budget is a multiple.
    money(1) + futuresFee.taker * BigInt(leverageOf(rules, pair)),
  );
  const ladder = required > budget ? build(multiply(budget, divide(budget, required))) : fullGrid;
  // With one part left to sell, the grid holds the size of one order.
  const [parts, amount] = [isHedged ? 0 : ladder.partsAt(price), ladder.held(ladder.count - 1)];
  // Number of buy orders at the price where the grid has no position: the top for long grids, the bottom for short ones.
  const partsWithoutPosition =
    { long: ladder.count, short: 0 }[String(rules.trend)] ?? ladder.partsAt(openPrice);
  return {
    ladder,
    /** Number of buy orders. */
    parts,
    /** Size of each order. */
    amount,
    isHedged,
    /** Position at the start: long for the grid lines above the price, short for those below it, 0 for neutral grids. */
    size: amount * BigInt(partsWithoutPosition - parts),
  };
};
export type Grid = ReturnType<typeof createFuturesGrid>;

/** Adds the prices of the open orders to a position, nearest first. The line nearest to the price, `parts`, has no order. */
export const simulatedGridOf = (
  { ladder, parts, amount, isHedged }: Omit<Grid, 'size'>,
  { size, entry }: Pick<SimulatedGrid, 'size' | 'entry'>,
): SimulatedGrid => ({
  size,
  entry,
  amount,
  below: Array.from({ length: parts }, (_, i) => ladder.line(parts - 1 - i) ?? 0n),
  above: Array.from(
    { length: isHedged ? 0 : ladder.count - parts },
    (_, i) => ladder.line(parts + 1 + i) ?? 0n,
  ),
});

/** Estimates what one grid, or several that share their margin, need and hold, and their liquidation prices. */
export const estimateGrids = (
  requests: readonly JsonObject[],
  extraMargin: Money,
  pair: Pair,
  core: ExchangeCore,
) => {
  const minima = requests.map((request) => minMarginOf(request, pair, core));
  const maxInvestments = requests.map((request) => {
    const leverage = leverageOf(request, pair);
    return maxPositionValueAt(pair, leverage) / BigInt(leverage);
  });
  const price = parseMoney(requests[0]?.condition) || core.priceOf(pair);
  const grids = requests.map((request) =>
    createFuturesGrid(request, pair, price, investmentOf(request) * BigInt(leverageOf(request, pair))),
  );
  const size = sumOf(grids, (grid) => grid.size);
  const fees = sumOf(grids, (grid) => multiply(multiply(price, absolute(grid.size)), futuresFee.taker));
  const invested = sumOf(requests, investmentOf);
  const occupiedMargin = sumOf(
    grids.map(
      (grid, i) => multiply(price, absolute(grid.size)) / BigInt(leverageOf(requests[i] ?? {}, pair)),
    ),
    (value) => value,
  );
  const { up, down } = liquidationPricesOf({
    pair,
    price,
    money: invested + extraMargin - fees,
    grids: grids.map((grid) => simulatedGridOf(grid, { size: grid.size, entry: price })),
  });
  return {
    min_investment: formatMoney(sumOf(minima, (minimum) => minimum)),
    max_investment: formatMoney(sumOf(maxInvestments, (value) => value)),
    per_volume: formatMoney(grids[0]?.amount ?? 0n),
    estimate_position: formatMoney(size),
    estimate_position_occupy_margin: formatMoney(occupiedMargin),
    estimate_order_occupy_margin: formatMoney(
      invested > occupiedMargin + fees ? invested - occupiedMargin - fees : 0n,
    ),
    estimate_fee: formatMoney(fees),
    estimate_extra_margin: formatMoney(extraMargin),
    estimate_liquidation_price_up: formatMoney(up),
    estimate_liquidation_price_down: formatMoney(down),
  };
};

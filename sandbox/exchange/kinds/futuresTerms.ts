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
  zeroIfNegative,
} from '../money';
import { createFuturesGrid, simulatedGridOf } from './futuresGrid/gridLines';
import { liquidationPricesOf } from './futuresGrid/liquidationPrices';
import { checkValue, leverageOf } from './leverage';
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
  // The size of the orders is proportional to the budget. A large one avoids rounding.
  const largeBudget = multiply(money(1_000_000), price);
  const { partAmount } = evenLadders(request, pair).build(price, largeBudget);
  const budgetPerCoin = divide(largeBudget, partAmount(0));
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

/** Estimates what one grid, or several that share their margin, need and hold, and their liquidation prices. */
export const estimateGrids = (
  requests: readonly JsonObject[],
  extraMargin: Money,
  pair: Pair,
  core: ExchangeCore,
) => {
  const price = parseMoney(requests[0]?.condition) || core.priceOf(pair);
  const estimates = requests.map((request) => {
    const minInvestment = minMarginOf(request, pair, core);
    const leverage = BigInt(leverageOf(request, pair));
    const grid = createFuturesGrid(request, pair, { price, budget: investmentOf(request) * leverage });
    const positionValue = multiply(price, absolute(grid.size));
    return {
      grid,
      minInvestment,
      maxInvestment: maxPositionValueAt(pair, Number(leverage)) / leverage,
      positionMargin: positionValue / leverage,
      fee: multiply(positionValue, futuresFee.taker),
    };
  });
  const invested = sumOf(requests, investmentOf);
  const positionMargin = sumOf(estimates, (estimate) => estimate.positionMargin);
  const fees = sumOf(estimates, ({ fee }) => fee);
  const { up, down } = liquidationPricesOf({
    pair,
    price,
    money: invested + extraMargin - fees,
    grids: estimates.map(({ grid }) => simulatedGridOf(grid, { size: grid.size, entry: price })),
  });
  return {
    min_investment: formatMoney(sumOf(estimates, ({ minInvestment }) => minInvestment)),
    max_investment: formatMoney(sumOf(estimates, ({ maxInvestment }) => maxInvestment)),
    per_volume: formatMoney(estimates[0]?.grid.amount ?? 0n),
    estimate_position: formatMoney(sumOf(estimates, ({ grid }) => grid.size)),
    estimate_position_occupy_margin: formatMoney(positionMargin),
    estimate_order_occupy_margin: formatMoney(zeroIfNegative(invested - positionMargin - fees)),
    estimate_fee: formatMoney(fees),
    estimate_extra_margin: formatMoney(extraMargin),
    estimate_liquidation_price_up: formatMoney(up),
    estimate_liquidation_price_down: formatMoney(down),
  };
};

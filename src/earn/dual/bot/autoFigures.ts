import {
  type Figure,
  isNumber,
  isPositive,
  shareOf,
  shareText,
  sideOf,
  toDecimalPlaces,
  toFigure,
  toRatio,
  unknownText,
  unknownRatio,
  yearText,
  yearlyOf,
  yearlyPercent,
} from '@/earn/dual/figures';
import {
  getCurrentRoundRedeemProfit,
  getRoundArbitrageInterest,
  transformArbitrageInterestToCurrency,
} from '@/earn/dual/orders/cycle';
import { DualCoinType, DualSettlementStatus } from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { checkIsFirstBilling, getBCEndTime, getOrderCalculatingIndex, isRedeemed } from './autoState';
import { DCAutoOrderSubState, type DualAutoBotOrder } from './autoTerms';

// Calculations for bots that buy and sell in cycles (`BC` in names), and for those that end with their first conversion (`BTD`:
// "buy the dip"). A cycle, or round, is one investment of the bot: `current_invest` is the current one. `auto_static` has the
// server's totals of all cycles. Cycle bots invest the quote currency first, so their totals are always in it. Those of the others
// are in either coin.

/** Coins that the bot would pay out now: both, only the quote currency (`U`), only the base coin (`B`), or unknown (`ERROR`). */
export const TotalReceivedType = { MIXED: 'MIXED', U: 'U', B: 'B', ERROR: 'ERROR' } as const;
interface PayoutCoins {
  type: keyof typeof TotalReceivedType;
  currency?: Figure;
  base?: Figure;
}

const toSideFigure = (order: DualAutoBotOrder, type: DualCoinType, value: string): Figure => {
  const { coin, decimals } = sideOf(order, type);
  return { value, display: toDecimalPlaces(value, decimals), unit: coin };
};

/**
 * Returns undefined for a remainder that is worth less than the last decimal of the quote currency. `price`: that of the amount's
 * coin in this currency.
 */
const getFilteredHoldAmount = (order: DualAutoBotOrder, amount: string | undefined, price: string = '1') => {
  if (!isPositive(amount)) return undefined;
  const minAmount = new SafeDecimal(10).pow(-(order.currency_precision ?? 8));
  return new SafeDecimal(amount).times(price).lessThan(minAmount) ? undefined : amount;
};
/** Base coins of the bot. Without a price, a remainder is recognised by its quantity. */
const baseAmountOf = (order: DualAutoBotOrder, indexPrice?: string) =>
  getFilteredHoldAmount(order, order.hold_base_amount, indexPrice || undefined);

/** Payout of a bot that buys and sells in cycles. */
export const getTotalReceived = (order: DualAutoBotOrder, indexPrice?: string): PayoutCoins => {
  const baseAmount = baseAmountOf(order, indexPrice);
  const currencyAmount = getFilteredHoldAmount(order, order.hold_currency_amount);
  const base = baseAmount && toSideFigure(order, DualCoinType.base, baseAmount);
  const currency = currencyAmount && toSideFigure(order, DualCoinType.currency, currencyAmount);
  if (base && currency) return { type: 'MIXED', currency, base };
  if (currency) return { type: 'U', currency };
  return base ? { type: 'B', base } : { type: 'ERROR' };
};

/** Distance between two amounts: 0 if they are equal, and the same for the double and the half. */
const ratioDistance = (a: Numeric, b: Numeric) => Math.abs(Math.log(Number(a) / Number(b)));

/**
 * Whether `auto_static` is in the quote currency although the base coin was invested: some servers report it so. The only sign is
 * its investment, which is then equal or closer to `origin_invest_amount` (in the quote currency) than to the bot's base coins.
 */
export const areTotalsInOtherCoin = (order: DualAutoBotOrder): boolean => {
  const {
    auto_static,
    origin_dual_type,
    origin_invest_amount: amountInOtherCoin,
    current_invest,
    hold_base_amount,
  } = order;
  const reportedInvestment = auto_static?.investment;
  if (
    origin_dual_type !== DualCoinType.base ||
    !isPositive(reportedInvestment) ||
    !isPositive(amountInOtherCoin)
  )
    return false;
  // Between rounds `base_filled` is 0, but the bot still holds its coins.
  const amountInInvestedCoin = [current_invest?.base_filled, hold_base_amount].find(isPositive);
  return amountInInvestedCoin === undefined
    ? new SafeDecimal(reportedInvestment).equals(amountInOtherCoin)
    : ratioDistance(reportedInvestment, amountInOtherCoin) <
        ratioDistance(reportedInvestment, amountInInvestedCoin);
};

const { undeal_closed, user_closed, redeem_closed, changed } = DCAutoOrderSubState;
/** These states pay out the coin that was invested. */
const endedWithoutConversion: ReadonlySet<unknown> = new Set([undeal_closed, user_closed, redeem_closed]);

/** Payout of a bot that ends with its first conversion (`changed`), or without any. */
export const getBTDTotalReceived = (order: DualAutoBotOrder): PayoutCoins => {
  const { sub_state, origin_dual_type = DualCoinType.currency, auto_static, current_invest } = order;
  const toPayout = (type: DualCoinType, value: string | undefined): PayoutCoins => {
    const figure = isNumber(value)
      ? toSideFigure(order, type, value)
      : { value: unknownText, display: unknownText, unit: sideOf(order, type).coin };
    return type === DualCoinType.base ? { type: 'B', base: figure } : { type: 'U', currency: figure };
  };
  if (endedWithoutConversion.has(sub_state)) {
    if (areTotalsInOtherCoin(order)) return toPayout(DualCoinType.base, order.hold_base_amount);
    const { income, investment } = auto_static ?? {};
    const sum = isNumber(income) && isNumber(investment) && new SafeDecimal(income).plus(investment);
    return toPayout(origin_dual_type, sum ? sum.toFixed() : undefined);
  }
  if (sub_state !== changed) return { type: 'ERROR' };
  return origin_dual_type === DualCoinType.base
    ? toPayout(DualCoinType.currency, current_invest?.currency_settlement)
    : toPayout(DualCoinType.base, current_invest?.base_settlement);
};

/**
 * Value of the bot's coins in the quote currency. `price` is that of the base coin. Undefined if an amount or the price is
 * unknown, unless the bot has no base coins.
 */
const getTotalPosition = (order: DualAutoBotOrder, price: string | undefined): SafeDecimal | undefined => {
  const { hold_base_amount: base, hold_currency_amount: currency } = order;
  if (!isNumber(base) || !isNumber(currency)) return undefined;
  if (Number(base) === 0) return new SafeDecimal(currency);
  return isNumber(price) ? new SafeDecimal(base).times(price).plus(currency) : undefined;
};

/** Adds the interest of the current cycle, unless it is settled: then the bot's coins include it already. */
const positionValueAddCurrentArbitrageInterest = (
  { current_invest: cycle }: DualAutoBotOrder,
  value: SafeDecimal,
  interest: string,
): SafeDecimal | undefined => {
  if (cycle && cycle.settlement_state !== DualSettlementStatus.UNSETTLED) return value;
  return isNumber(interest) ? value.plus(interest) : undefined;
};

/** Interest of the current cycle in the quote currency. That of base coins is converted at `price`. */
const currentInterest = ({ current_invest: cycle }: DualAutoBotOrder, price: string | undefined): string =>
  transformArbitrageInterestToCurrency(getRoundArbitrageInterest(cycle), cycle, price);

/** Total profit of a cycle bot: interest, and the change in value of its coins. */
export const getBCOrderProfit = (order: DualAutoBotOrder, indexPrice?: string): Figure => {
  // Valued at the strike price if the current cycle would sell the coins for less than the index price.
  const price = getOrderCalculatingIndex(order, indexPrice);
  const position = isNumber(price) ? getTotalPosition(order, price) : undefined;
  const positionProfit = position?.minus(
    order.auto_static?.investment ?? order.origin_invest_amount ?? Number.NaN,
  );
  return toFigure(
    positionProfit &&
      positionValueAddCurrentArbitrageInterest(
        order,
        positionProfit,
        // The payout of early redemption already includes the interest. It is paid like the coins, so it has the same price.
        isRedeemed(order) ? '0' : currentInterest(order, price),
      ),
    order.currency,
  );
};

/** Profit from the rounds of a cycle bot: interest, and the difference between its buying and selling prices. */
export const getBCArbitrageInterest = (order: DualAutoBotOrder) => {
  const { current_invest, auto_static, origin_invest_amount, create_time, currency } = order;
  // The number of the round is "--" while the first investment is being placed.
  const round = checkIsFirstBilling(order) || order.round === undefined ? unknownText : String(order.round);
  const toInterestFigure = (value: SafeDecimal | undefined) => {
    const ratio = shareOf(value, origin_invest_amount);
    return {
      ...toFigure(value, currency),
      round,
      ratio: toRatio(ratio),
      apy: yearlyPercent(ratio, create_time, getBCEndTime(order)),
    };
  };
  // At the price of the cycle: the market price would add the gain or loss of the base coins, which `getBCBaseVolatile` returns.
  if (isRedeemed(order))
    return toInterestFigure(
      getTotalPosition(order, order.change_price)?.minus(origin_invest_amount ?? Number.NaN),
    );
  // `income` already includes the interest of the current cycle, unlike `cycle_income` below.
  if (auto_static) {
    // `rota` is the return as a fraction of the investment.
    const { income, rota, apr } = auto_static;
    return {
      ...toFigure(income, currency),
      round,
      ratio: toRatio(isNumber(rota) ? new SafeDecimal(rota) : undefined),
      apy: yearText(apr),
    };
  }
  if (!current_invest) return toInterestFigure(undefined);
  const settledIncome = new SafeDecimal(order.latest_hour_balance?.cycle_income ?? Number.NaN);
  return toInterestFigure(
    positionValueAddCurrentArbitrageInterest(
      order,
      settledIncome,
      // At the price of the cycle, like the settled income.
      currentInterest(order, order.change_price),
    ),
  );
};

/** The part of the profit that results from the price of the base coin: the total without interest. "--" without base coins. */
export const getBCBaseVolatile = (order: DualAutoBotOrder, indexPrice?: string) => {
  const profit = getBCOrderProfit(order, indexPrice).value;
  const interest = getBCArbitrageInterest(order).value;
  const isKnown = baseAmountOf(order, indexPrice) && isNumber(profit) && isNumber(interest);
  const value = isKnown ? new SafeDecimal(profit).minus(interest) : undefined;
  return {
    ...toFigure(value, order.currency),
    ratio: toRatio(shareOf(value, order.origin_invest_amount)),
  };
};

/** Base coins of the bot (`amount`), and their average cost in the quote currency (`avgCost`, with its `unit`). */
export const getBCBaseHolding = (order: DualAutoBotOrder, indexPrice?: string) => {
  const unit = order.currency;
  const amount = baseAmountOf(order, indexPrice);
  const price = getOrderCalculatingIndex(order, indexPrice);
  const priceProfit = getBCBaseVolatile(order, indexPrice).value;
  if (!amount || !isNumber(price) || !isNumber(priceProfit))
    return { avgCost: unknownText, unit, amount: '0' };
  const cost = new SafeDecimal(amount).times(price).minus(priceProfit).div(amount);
  return {
    avgCost: toDecimalPlaces(cost),
    unit,
    amount: toDecimalPlaces(amount, order.base_precision),
  };
};

/** Interest of the current cycle. */
export const getCurrentArbitrage = ({ current_invest: cycle }: DualAutoBotOrder) => {
  if (!cycle)
    return {
      value: unknownText,
      display: unknownText,
      unit: unknownText,
      ratio: unknownRatio,
      apy: unknownText,
    };
  const ratio = new SafeDecimal(
    cycle.dual_type === DualCoinType.base ? cycle.base_settle_ratio : cycle.currency_settle_ratio,
  );
  return {
    ...getRoundArbitrageInterest(cycle),
    ratio: toRatio(ratio),
    apy: yearlyPercent(ratio, cycle.create_time, cycle.expire_time),
  };
};

/** Yearly return of a cycle bot, as a fraction. */
export const getBCApyValue = (order: DualAutoBotOrder, indexPrice?: string): string => {
  const share = shareOf(getBCOrderProfit(order, indexPrice).value, order.auto_static?.investment);
  return yearlyOf(share, order.create_time, getBCEndTime(order))?.toFixed() ?? unknownText;
};

/**
 * Profit after early redemption of a bot that ends with its first conversion: in total, and of the current round. All values are
 * "--" unless `enabled`.
 */
export const redeemProfitOfOneTimeBot = (order: DualAutoBotOrder, enabled: boolean) => {
  const { auto_static, current_invest: cycle, origin_dual_type } = order;
  if (!enabled || !auto_static || !cycle?.redemption)
    return {
      redeemProfit: unknownText,
      redeemProfitRatio: unknownText,
      redeemProfitRate: unknownText,
      curRoundRedeemProfit: unknownText,
      curRoundRedeemProfitRatio: unknownText,
      curRoundRedeemProfitRate: unknownText,
    };
  const roundProfit = getCurrentRoundRedeemProfit(order);
  const { income, unsettle_income = Number.NaN, investment } = auto_static;
  const isInOtherCoin = areTotalsInOtherCoin(order);
  const settledProfit = isInOtherCoin
    ? new SafeDecimal(order.total_base_income ?? Number.NaN)
    : new SafeDecimal(income ?? Number.NaN).minus(unsettle_income);
  const totalProfit = settledProfit.plus(roundProfit);
  // `…Ratio` compares the profit with the interest at the regular end, `…Rate` with the investment.
  return {
    redeemProfit: toDecimalPlaces(totalProfit, sideOf(order, origin_dual_type).decimals),
    redeemProfitRatio: isInOtherCoin ? unknownText : shareText(totalProfit, income),
    redeemProfitRate: shareText(totalProfit, isInOtherCoin ? cycle.base_filled : investment),
    curRoundRedeemProfit: roundProfit,
    curRoundRedeemProfitRatio: shareText(roundProfit, unsettle_income),
    curRoundRedeemProfitRate: shareText(roundProfit, filledOf(cycle)),
  };
};

/** Amount invested in a cycle, in the invested coin. */
const filledOf = ({
  dual_type,
  base_filled,
  currency_filled,
}: NonNullable<DualAutoBotOrder['current_invest']>) =>
  dual_type === DualCoinType.base ? base_filled : currency_filled;

/**
 * Profit after early redemption of a cycle bot, valued at `price`. All values are "--" unless `enabled`. For their names, see
 * `redeemProfitOfOneTimeBot`.
 */
export const redeemProfitOfCycleBot = (
  order: DualAutoBotOrder,
  price: string | undefined,
  enabled: boolean,
) => {
  const cycle = order.current_invest;
  if (!enabled || !cycle?.redemption)
    return {
      redeemProfit: unknownText,
      redeemProfitRate: unknownText,
      curRoundRedeemProfit: unknownText,
      curRoundRedeemProfitRatio: unknownText,
      curRoundRedeemProfitRate: unknownText,
    };
  const roundProfit = getCurrentRoundRedeemProfit(order);
  const roundProfitInCurrency = transformArbitrageInterestToCurrency(
    // Only the value is converted.
    { value: roundProfit, display: roundProfit, unit: '' },
    cycle,
    price,
  );
  const positionProfit = getTotalPosition(order, price)?.minus(order.origin_invest_amount ?? Number.NaN);
  const totalProfit =
    positionProfit && isNumber(roundProfitInCurrency)
      ? positionProfit.plus(roundProfitInCurrency)
      : undefined;
  return {
    redeemProfit: totalProfit
      ? toDecimalPlaces(totalProfit, sideOf(order, DualCoinType.currency).decimals)
      : unknownText,
    redeemProfitRate: shareText(totalProfit, order.origin_invest_amount),
    curRoundRedeemProfit: roundProfit,
    curRoundRedeemProfitRatio: shareText(roundProfit, getRoundArbitrageInterest(cycle).value),
    curRoundRedeemProfitRate: shareText(roundProfit, filledOf(cycle)),
  };
};

import {
  isNumber,
  isPositive,
  shareOf,
  investedCoinOf,
  toDecimalPlaces,
  toCoinValue,
  toRatio,
  unknownText,
  valueAsNumber,
} from '@/earn/dual/figures';
import { getCurrentArbitrage } from '@/earn/dual/orders/roundProfit';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isCycleBot } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { areTotalsInOtherCoin } from './botPayout';
import {
  getBCApyValue,
  getBCArbitrageInterest,
  getBCBaseHolding,
  getBCBaseVolatile,
  getBCOrderProfit,
} from './cycleBotProfit';
import { getOrderCalculatingIndex as valuationPriceOf } from './valuationPrice';

// Values that cards and pages of dual investment bots show. Such a bot makes one dual investment after another, called rounds. In the
// names of functions, "BC" stands for cycle bots, which buy and sell in turns.

/** Summary of a cycle bot. `indexPrice`: current price of the base coin. */
export const summarizeCycleBot = (bot: DualAutoBotOrder, indexPrice?: string) => {
  const { currency, origin_invest_amount } = bot;
  const totalProfit = getBCOrderProfit(bot, indexPrice);
  return {
    investment: toCoinValue(origin_invest_amount, currency),
    totalProfit,
    totalProfitRatio: toRatio(shareOf(totalProfit.value, origin_invest_amount)),
    /** Yearly return as a fraction. One-time bots have it in `profitAPR`. */
    totalProfitApy: getBCApyValue(bot, indexPrice),
    /** Interest of the current round. */
    currentArbitrage: getCurrentArbitrage(bot),
    // The total profit has two parts:
    /** Profit of all rounds: interest, and the difference between buying and selling prices. */
    arbitrageInterest: getBCArbitrageInterest(bot),
    /** Profit from the price change of the base coins that the bot holds. */
    baseVolatile: getBCBaseVolatile(bot, indexPrice),
    /** Base coins of the bot, with their average cost. */
    baseHolding: getBCBaseHolding(bot, indexPrice),
  };
};

/** Summary of a one-time bot, which buys the base coin at a low price, or sells it at a high one, and then ends. */
export const summarizeOneTimeBot = (bot: DualAutoBotOrder, indexPrice?: string) => {
  const { auto_static, currency, current_invest, base_precision, origin_dual_type } = bot;
  // `rota` is the total return, `apr` the yearly one. Both are fractions.
  const { investment, income, rota, apr } = auto_static ?? {};
  // The amounts in `auto_static` are in the invested coin, except that some servers always use the quote coin.
  const coin = areTotalsInOtherCoin(bot) ? currency : investedCoinOf(bot, origin_dual_type).coin;
  const isSale = origin_dual_type === DualCoinType.base;
  const boughtAmount = isSale ? undefined : current_invest?.base_settlement;
  const baseHolding = () => {
    // Only cycle bots need the price for this, but bots of both kinds show their coins only once it is loaded.
    const hasPrice = isNumber(valuationPriceOf(bot, indexPrice));
    if (!hasPrice || !isNumber(investment)) return { avgCost: unknownText, amount: unknownText };
    if (!isPositive(boughtAmount)) return { avgCost: unknownText, amount: '0' };
    return {
      avgCost: toDecimalPlaces(new SafeDecimal(investment).div(boughtAmount)),
      amount: toDecimalPlaces(boughtAmount, base_precision),
    };
  };
  return {
    investment: toCoinValue(investment, coin),
    totalProfit: toCoinValue(income, coin),
    totalProfitRatio: toRatio(isNumber(rota) ? new SafeDecimal(rota) : undefined),
    /** Yearly return as a fraction. Cycle bots have it in `totalProfitApy`. */
    profitAPR: apr,
    // The unit is that of `avgCost`. `amount` is in the base coin.
    baseHolding: { ...baseHolding(), unit: currency },
  };
};

/** Summary of a bot of any kind. */
export const summarizeBot = (bot: DualAutoBotOrder, indexPrice?: string) =>
  isCycleBot(bot) ? summarizeCycleBot(bot, indexPrice) : summarizeOneTimeBot(bot, indexPrice);

/** Total profit in the quote coin, before the leader's share. `price`: that of the base coin. */
export const totalProfitInCurrency = (
  { currency }: DualAutoBotOrder,
  { totalProfit }: ReturnType<typeof summarizeBot>,
  price: string | undefined,
): number => valueAsNumber(totalProfit) * (totalProfit.unit === currency ? 1 : Number(price));

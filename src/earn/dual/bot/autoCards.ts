import {
  type Figure,
  isNonZero,
  isNumber,
  isPositive,
  shareOf,
  sideOf,
  toDecimalPlaces,
  toFigure,
  toRatio,
  unknownText,
} from '@/earn/dual/figures';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  areTotalsInOtherCoin,
  getBCApyValue,
  getBCArbitrageInterest,
  getBCBaseHolding,
  getBCBaseVolatile,
  getBCOrderProfit,
  getBTDTotalReceived,
  getCurrentArbitrage,
  getTotalReceived,
} from './autoFigures';
import { getOrderCalculatingIndex } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';

// Values that cards and pages of dual investment bots show. `BC` in a name stands for bots that buy and sell in cycles, `BTD`
// ("buy the dip") for those that end with their first conversion.

/** Summary of a bot that buys and sells in cycles. */
export const summarizeCycleBot = (order: DualAutoBotOrder, indexPrice?: string) => {
  const { base, currency, base_precision, change_price, origin_invest_amount, current_invest } = order;
  const totalReceived = getTotalReceived(order, indexPrice);
  const totalProfit = getBCOrderProfit(order, indexPrice);
  const baseRow = toFigure(totalReceived.base?.value, base);
  const currencyRow = toFigure(totalReceived.currency?.value, currency);
  const wasPaidInBase = isNonZero(current_invest?.base_settlement);
  // `B`: the bot would pay out the base coin only. The price of the last exchange converts the investment to this coin.
  const investmentInBase =
    totalReceived.type === 'B' ? shareOf(origin_invest_amount, change_price) : undefined;
  /** The first investment, converted to the base coin. */
  const investAmountByBase: Figure = {
    value: investmentInBase?.toFixed() ?? unknownText,
    display: investmentInBase ? toDecimalPlaces(investmentInBase, base_precision) : unknownText,
    unit: base,
  };
  return {
    /** Payout in the coin in which the last cycle was paid out, and payout in the other coin of the pair. */
    settlementCoin: wasPaidInBase ? baseRow : currencyRow,
    restCoin: wasPaidInBase ? currencyRow : baseRow,
    /** Interest of the current cycle. */
    currentArbitrage: getCurrentArbitrage(order),
    totalReceived,
    investAmountByBase,
    investment: toFigure(origin_invest_amount, currency),
    totalProfit,
    totalProfitRatio: toRatio(shareOf(totalProfit.value, origin_invest_amount)),
    /** Yearly return as a fraction, like `profitAPR` of other bots. */
    totalProfitApy: getBCApyValue(order, indexPrice),
    /** Profit of all cycles, without the price change of the base coin. */
    arbitrageInterest: getBCArbitrageInterest(order),
    /** Profit from the price change of the base coin. */
    baseVolatile: getBCBaseVolatile(order, indexPrice),
    /** Base coins of the bot, with their average cost. */
    baseHolding: getBCBaseHolding(order, indexPrice),
  };
};

/** Summary of a bot that ends with its first conversion: it buys a dip, or sells at a profit. */
export const summarizeOneTimeBot = (order: DualAutoBotOrder, indexPrice?: string) => {
  const { auto_static, currency, current_invest, base_precision, origin_dual_type } = order;
  // `rota` is the total return, `apr` the yearly one. Both are fractions.
  const { investment, income, rota, apr } = auto_static ?? {};
  /** Coin of the amounts in `auto_static`: the invested one, except that some servers always use the quote coin. */
  const { coin } = areTotalsInOtherCoin(order) ? { coin: currency } : sideOf(order, origin_dual_type);
  const isSale = origin_dual_type === DualCoinType.base;
  const boughtAmount = isSale ? undefined : current_invest?.base_settlement;
  const baseHolding = () => {
    if (!isNumber(getOrderCalculatingIndex(order, indexPrice)) || !isNumber(investment))
      return { avgCost: unknownText, amount: unknownText };
    if (!isPositive(boughtAmount)) return { avgCost: unknownText, amount: '0' };
    return {
      avgCost: toDecimalPlaces(new SafeDecimal(investment).div(boughtAmount)),
      amount: toDecimalPlaces(boughtAmount, base_precision),
    };
  };
  return {
    investment: toFigure(investment, coin),
    totalProfit: toFigure(income, coin),
    totalProfitRatio: toRatio(isNumber(rota) ? new SafeDecimal(rota) : undefined),
    profitAPR: apr,
    // The unit is that of `avgCost`. `amount` is in the base coin.
    baseHolding: { ...baseHolding(), unit: currency },
    totalReceived: getBTDTotalReceived(order),
  };
};

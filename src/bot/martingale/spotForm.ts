import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { MartingalePriceScaleType, MartingaleSubType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { safetyOrdersProblem, spendingProblem, stopsProblem, volumeScaleProblem } from './fields';
import type { RoundSignal } from './signals';

// Values of the form for a new spot martingale, and their validation.
//
// This bot buys a coin, and more of it each time the price has fallen by a step. It sells everything at the take-profit, which ends
// the round, and starts the next one. In its variant `smart_trade`, orders also wait until the price reverses: if the price has
// reached 90 and `priceScaleTrailing` is 1%, the bot doesn't buy before the price has risen again by 1% from its lowest value.

// Limits for the form fields, as fractions.
export const MartingalePriceScalePercentageMin = 0.001;
/** Replaces the previous one for the variant `smart_trade`. */
export const MartingalePriceScalePercentageMin_SmartTradeMode = 0.005;
export const MartingalePriceScalePercentageMax = 0.5;
export const MartingalePriceScaleTrailingPercentageMin = 0.001;
export const MartingaleTakeProfitTrailingPercentageMin = 0.001;

type SubType = keyof typeof MartingaleSubType;

/** One order of a custom table. */
export interface DiyOrder {
  /** Distance below the previous order, in percent. "0" for the first order, which is placed at the start price. */
  price_scale: string;
  /** Size in relation to the other orders: with 1 and 3, they get 25% and 75% of the investment. */
  shares: string;
  /** Take-profit in percent after this order. Unless it is positive, that of the bot applies. */
  tp?: string;
}

/** Rates are percentages; values that aren't set are empty or undefined. */
export interface MartingaleForm {
  /** The variant: `normal` or `smart_trade`. */
  subType: SubType;
  /** One or several pairs with the same quote coin. */
  coins: readonly ExchangeSymbol[];
  /** Custom orders. Replaces price step, safety orders and volume scale. */
  table?: readonly DiyOrder[];
  /** Price step between orders: a percentage, or an amount in the quote coin for `fixed_num`. */
  priceScale?: string;
  priceScaleType?: keyof typeof MartingalePriceScaleType;
  /** Only for `smart_trade`: percentage by which the price must reverse before the bot buys. */
  priceScaleTrailing?: string;
  /** Number of additional orders of a round, which buy more while the price falls. */
  safetyOrders?: string;
  /** Size of each safety order relative to the one before. */
  volumeScale?: string;
  takeProfit: string;
  /** Only for `smart_trade`: percentage by which the price must reverse before the bot sells. */
  takeProfitTrailing?: string;
  /** Price at which the first round starts. Without it, the bot starts immediately. */
  condition?: string;
  /** Upper and lower limit of the prices at which the bot buys. */
  stopScalingPrice?: string;
  stopScalingPriceBottom?: string;
  /** Starts each round. */
  signal?: RoundSignal;
  /** Loss in percent of the investment, or of the open position only. Only one can be set. */
  stopLoss?: string;
  unrealizedStopLoss?: string;
  /** Maximum number of coins that the bot trades at the same time, and of safety orders that it places in advance. */
  maxActiveCoins?: string;
  maxActiveSafetyOrders?: string;
  invest: string;
  minInvest: string;
  available: Numeric;
  /** Fee rate per trade, as a fraction. Empty while loading. */
  feeRate?: Numeric;
}

const minStepFor = (subType: SubType) =>
  subType === MartingaleSubType.smart_trade
    ? MartingalePriceScalePercentageMin_SmartTradeMode
    : MartingalePriceScalePercentageMin;

/** Limits for the price step, for display. `precision`: decimals of the price, for steps in the quote coin. */
export const martingaleStepLimits = (
  subType: SubType,
  type: keyof typeof MartingalePriceScaleType = MartingalePriceScaleType.percentage,
  precision = 0,
): { min: string; max?: string } =>
  type === MartingalePriceScaleType.fixed_num
    ? { min: new SafeDecimal(10).pow(-precision).toFixed() }
    : { min: ratioText(minStepFor(subType)), max: ratioText(MartingalePriceScalePercentageMax) };

const stepProblem = (percent = '', subType: SubType): string | undefined => {
  const { min, max = '' } = martingaleStepLimits(subType);
  const step = new SafeDecimal(percent).div(100);
  if (step.lessThan(minStepFor(subType))) return $st('martingale_step_small', { min });
  return step.greaterThan(MartingalePriceScalePercentageMax)
    ? $st('martingale_step_large', { max })
    : undefined;
};

const trailingProblem = (percent: string | undefined, minTrailing: number): string | undefined =>
  percent && new SafeDecimal(percent).div(100).lessThan(minTrailing)
    ? $st('martingale_trailing_small', { min: ratioText(minTrailing) })
    : undefined;

const ordersProblem = (form: MartingaleForm): string | undefined => {
  const { table, subType, priceScale, priceScaleType, safetyOrders, volumeScale } = form;
  if (table) {
    if (!table.length || table.some(({ shares }) => !isPositive(shares)))
      return $st('martingale_table_shares');
    // The first order has no step.
    return table
      .slice(1)
      .map(({ price_scale }) => stepProblem(price_scale, subType))
      .find(Boolean);
  }
  const safetyProblem = safetyOrdersProblem(safetyOrders) ?? volumeScaleProblem(volumeScale);
  if (safetyProblem) return safetyProblem;
  if (priceScaleType === MartingalePriceScaleType.fixed_num)
    return isPositive(priceScale) ? undefined : $st('martingale_step_missing');
  return stepProblem(priceScale, subType);
};

/** All take-profits that can apply: that of the bot, and those of single orders in a custom table. */
const takeProfitsOf = ({ table = [], takeProfit }: MartingaleForm): string[] => {
  const ownProfits = table.flatMap(({ tp = '' }) => (isPositive(tp) ? tp : []));
  // If every order has its own take-profit, that of the bot never applies, and the user can leave it empty.
  const hasEachOrderOwnProfit = table.length > 0 && ownProfits.length === table.length;
  return hasEachOrderOwnProfit && !isPositive(takeProfit) ? ownProfits : [takeProfit, ...ownProfits];
};

/** First error of the form. Undefined if the bot can be created. */
export const martingaleFormProblem = (form: MartingaleForm): string | undefined => {
  const { coins, feeRate } = form;
  if (!coins.length) return $st('martingale_choose_coin');
  const settingsProblem =
    ordersProblem(form) ??
    trailingProblem(form.priceScaleTrailing, MartingalePriceScaleTrailingPercentageMin) ??
    trailingProblem(form.takeProfitTrailing, MartingaleTakeProfitTrailingPercentageMin);
  if (settingsProblem) return settingsProblem;
  const stopLoss = form.stopLoss || form.unrealizedStopLoss;
  return (
    stopsProblem({ takeProfits: takeProfitsOf(form), stopLoss, feeRate }) ??
    spendingProblem(form, coins[0]?.quoteDisplay)
  );
};

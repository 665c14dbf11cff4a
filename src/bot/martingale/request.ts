import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { optionalFraction, optionalLoss } from '@/bot/create/formNumbers';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { MartingalePriceScaleType, MartingaleSubType, MTGCoinScaleType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  lossStopProblem,
  priceOf,
  roundProfitProblem,
  safetyOrdersProblem,
  spendingProblem,
  volumeScaleProblem,
} from './fields';
import { MartingaleVolumeScaleDefault } from './minimum';
import type { RoundSignal } from './signals';

/** Quote coin of martingales with several coins. */
export const MTG_QUOTE = 'USDT';

// Limits for the form fields, as fractions.
export const MartingalePriceScalePercentageMin = 0.001;
/** Higher minimum for orders that wait until the price reverses. */
export const MartingalePriceScalePercentageMin_SmartTradeMode = 0.005;
export const MartingalePriceScalePercentageMax = 0.5;
export const MartingalePriceScaleTrailingPercentageMin = 0.001;
export const MartingaleTakeProfitTrailingPercentageMin = 0.001;

type SubType = keyof typeof MartingaleSubType;

/**
 * One order of a custom table. `price_scale` is its distance below the previous order, in percent. `shares` is a weight.
 */
export interface DiyOrder {
  price_scale: string;
  shares: string;
  /** Take-profit in percent after this order. Unless it is positive, that of the bot applies. */
  tp?: string;
}

/**
 * Values of the form for a new martingale: a bot that buys more of a coin each time its price falls by a step, and sells everything
 * at the take-profit. Then the next round starts. Rates are percentages; values that aren't set are empty or undefined.
 */
export interface MartingaleForm {
  subType: SubType;
  /** One or several pairs with the same quote coin. */
  coins: readonly ExchangeSymbol[];
  /** Custom orders. Replaces price step, safety orders and volume scale. */
  table?: readonly DiyOrder[];
  /** Price step between orders: a percentage, or an amount in the quote coin for `fixed_num`. */
  priceScale?: string;
  priceScaleType?: keyof typeof MartingalePriceScaleType;
  /** Percentage by which the price must reverse before the bot buys. */
  priceScaleTrailing?: string;
  /** Number of additional orders of a round, which buy more while the price falls. */
  safetyOrders?: string;
  /** Size of each safety order relative to the one before. */
  volumeScale?: string;
  takeProfit: string;
  /** Percentage by which the price must reverse before the bot sells. */
  takeProfitTrailing?: string;
  /** Price at which the first round starts. Without it, the bot starts immediately. */
  condition?: string;
  /** Upper and lower limit of the prices at which the bot buys. */
  stopScalingPrice?: string;
  stopScalingPriceBottom?: string;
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
    // The first order is placed at the current price.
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

const problemOf = (form: MartingaleForm): string | undefined => {
  const { coins } = form;
  if (!coins.length) return $st('martingale_choose_coin');
  const settingsProblem =
    ordersProblem(form) ??
    trailingProblem(form.priceScaleTrailing, MartingalePriceScaleTrailingPercentageMin) ??
    trailingProblem(form.takeProfitTrailing, MartingaleTakeProfitTrailingPercentageMin);
  if (settingsProblem) return settingsProblem;
  const takeProfitProblem = takeProfitsOf(form)
    .map((profit) => roundProfitProblem(profit, form.feeRate))
    .find(Boolean);
  if (takeProfitProblem) return takeProfitProblem;
  const stopLossProblem = lossStopProblem(form.stopLoss || form.unrealizedStopLoss, form.feeRate);
  return stopLossProblem ?? spendingProblem(form, coins[0]?.quoteDisplay);
};

const ordersOf = (form: MartingaleForm) => {
  const { table, priceScale, priceScaleType = MartingalePriceScaleType.percentage } = form;
  if (table)
    return {
      price_scale_type: MTGCoinScaleType.custom,
      price_scale_param: {
        data: table.map(({ price_scale, shares, tp }) => ({
          price_scale: optionalFraction(price_scale) ?? '0',
          shares,
          ...(tp !== undefined && { tp: optionalFraction(tp) ?? '0' }),
        })),
      },
      // For a table, this includes the first order.
      safety_orders: table.length,
    };
  const isFixed = priceScaleType === MartingalePriceScaleType.fixed_num;
  // The request has other names for the two types of steps than the form.
  return {
    price_scale_type: isFixed ? MTGCoinScaleType.fixedNum : MTGCoinScaleType.percentage,
    price_scale_param: isFixed ? priceOf(priceScale) : optionalFraction(priceScale),
    safety_orders: Number(form.safetyOrders),
    volume_scale: form.volumeScale || MartingaleVolumeScaleDefault,
  };
};

/** Parameters for requesting the minimum investment. The form can be incomplete. */
export const martingaleTerms = (form: MartingaleForm) => {
  const { coins, signal } = form;
  const coinTerms = {
    ...ordersOf(form),
    take_profit_ratio: optionalFraction(form.takeProfit),
    price_scale_trailing_percent: optionalFraction(form.priceScaleTrailing),
    take_profit_trailing_percent: optionalFraction(form.takeProfitTrailing),
    max_active_safety_orders: Number(form.maxActiveSafetyOrders) || undefined,
    condition: priceOf(form.condition),
    stop_scaling_price: priceOf(form.stopScalingPrice),
    stop_scaling_price_bottom: priceOf(form.stopScalingPriceBottom),
    ...signal,
  };
  return {
    type: ExchangeOrderType.martingale,
    sub_type: form.subType,
    quote: coins[0]?.quote ?? MTG_QUOTE,
    base_list: coins.map(({ base }) => base),
    coins: coins.map(({ base }) => ({ base, ...coinTerms })),
    max_active_coins: Number(form.maxActiveCoins) || undefined,
  };
};

/** Builds the settings of a new martingale, the `gridProParam` of the request. Throws the first error of the form. */
export const getMartingaleRequest = (form: MartingaleForm) => {
  const problem = problemOf(form);
  if (problem) throw invalidFormError(problem);
  return {
    ...martingaleTerms(form),
    total_invest: NumberCommonUtils.formatterDecimalToStr(form.invest),
    stop_loss_percentage: optionalLoss(form.stopLoss),
    unrealized_stop_loss_percentage: optionalLoss(form.unrealizedStopLoss),
  };
};

import { $st } from '@/base/texts/translate';
import { ExchangeOrderType, GridStopType } from '@/base/trade/orderTypes';
import { optionalFraction, optionalLoss } from '@/bot/create/formNumbers';
import { getConditionDirection } from '@/bot/grid/request';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { MartingalePriceScaleType, MTGCoinScaleType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { priceOf, safetyOrdersProblem, spendingProblem, stopsProblem, volumeScaleProblem } from './fields';
import { checkMTGFuturesCondition, checkMTGFuturesPriceScale } from './futuresChecks';
import { MartingaleVolumeScaleDefault } from './minimum';
import { isDelayUnknown, type RoundSignal } from './signals';

// A futures martingale opens a position, and adds to it each time the price has moved against it by a certain step. It closes the
// position at a profit, which ends the round, and then starts the next one.

/**
 * Values of the form for a new futures martingale. Amounts are in the quote coin, rates are percentages. Values that aren't set are
 * empty or undefined.
 */
export interface FuturesMartingaleForm {
  symbol: ExchangeSymbol;
  /** "long" or "short". */
  trend: string;
  leverage: Numeric;
  priceScaleType: keyof typeof MartingalePriceScaleType;
  /** Price step between orders: a percentage, or an amount in the quote coin for `fixed_num`. */
  priceScale: string;
  /** Number of orders after the first one, each placed when the price has moved a step against the bot. */
  safetyOrders: string;
  /** Factor by which each safety order is larger than the one before. */
  volumeScale?: string;
  /** Profit at which each round is closed. The bot then starts another one, unlike with `profitStop`. */
  takeProfit: string;
  /** Price at which the first round starts. Without it, the bot starts immediately. */
  condition?: string;
  /** Top and bottom of the price range in which the bot opens positions. Named like the fields of the request. */
  stopScalingPrice?: string;
  stopScalingPriceBottom?: string;
  /** Condition for starting the next round. */
  signal?: RoundSignal;
  /** Profit and loss at which the bot closes, in percent of the investment. */
  profitStop?: string;
  lossStop?: string;
  currentPrice: Numeric;
  invest: string;
  minInvest: string;
  available: Numeric;
  extraMargin?: string;
  /** Fee rate per trade, as a fraction. Empty while loading. */
  feeRate?: Numeric;
}

const problemOf = (form: FuturesMartingaleForm): string | undefined => {
  const { symbol, priceScale, priceScaleType, condition = '', signal, currentPrice } = form;
  if (!isPositive(currentPrice)) return $st('grid_error_no_price');
  if (priceScale === '') return $st('martingale_step_missing');
  const step = checkMTGFuturesPriceScale(priceScaleType, priceScale, symbol.precision);
  if (step.errorMsg) return step.errorMsg;
  const ordersProblem = safetyOrdersProblem(form.safetyOrders) ?? volumeScaleProblem(form.volumeScale);
  if (ordersProblem) return ordersProblem;
  const { takeProfit, lossStop, feeRate } = form;
  const stopProblem = stopsProblem({ takeProfits: [takeProfit], stopLoss: lossStop, feeRate });
  if (stopProblem) return stopProblem;
  if (signal && isDelayUnknown(signal)) return $st('martingale_signal_no_time');
  const { stopScalingPrice: top, stopScalingPriceBottom: bottom } = form;
  const { errorMsg } = checkMTGFuturesCondition(condition, { currentPrice, top, bottom });
  return errorMsg ?? spendingProblem(form, symbol.quoteDisplay);
};

/** Parameters for requesting the minimum investment. The form can be incomplete. */
export const futuresMartingaleTerms = (form: Omit<FuturesMartingaleForm, 'minInvest' | 'available'>) => {
  const { symbol, trend, priceScale, condition, currentPrice, signal } = form;
  const isFixed = form.priceScaleType === MartingalePriceScaleType.fixed_num;
  return {
    type: ExchangeOrderType.futures_martingale,
    base: symbol.base,
    quote: symbol.quote,
    trend,
    leverage: new SafeDecimal(form.leverage).toFixed(),
    portfolio: [
      {
        base: symbol.base,
        price_scale_type: isFixed ? MTGCoinScaleType.fixedNum : MTGCoinScaleType.percentage,
        price_scale_param: isFixed ? new SafeDecimal(priceScale).toFixed() : optionalFraction(priceScale),
        safety_orders: Number(form.safetyOrders),
        volume_scale: form.volumeScale || MartingaleVolumeScaleDefault,
        take_profit_ratio: optionalFraction(form.takeProfit),
        condition: priceOf(condition),
        condition_direction: getConditionDirection(condition, currentPrice),
        stop_scaling_price: priceOf(form.stopScalingPrice),
        stop_scaling_price_bottom: priceOf(form.stopScalingPriceBottom),
        ...signal,
      },
    ],
  };
};

/** Builds the settings of a new futures martingale, the `gridProParam` of the request. Throws the first error of the form. */
export const getFuturesMartingaleRequest = (form: FuturesMartingaleForm) => {
  const problem = problemOf(form);
  if (problem) throw invalidFormError(problem);
  const formatAmount = NumberCommonUtils.formatterDecimalToStr;
  // Losses must be negative: a positive stop-loss would close a new bot immediately.
  const [profitStop, lossStop] = [optionalFraction(form.profitStop), optionalLoss(form.lossStop)];
  return {
    ...futuresMartingaleTerms(form),
    // A take-profit of 0 would close the bot immediately.
    ...(isPositive(profitStop) && { profit_stop: profitStop, profit_stop_type: GridStopType.profit_ratio }),
    ...(lossStop && { loss_stop: lossStop, loss_stop_type: GridStopType.profit_ratio }),
    total_invest: formatAmount(form.invest),
    extra_margin: formatAmount(form.extraMargin) || undefined,
  };
};

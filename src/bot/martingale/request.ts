import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { optionalFraction, optionalLoss } from '@/bot/create/formNumbers';
import { invalidFormError } from '@/bot/invalidFormError';
import { MartingalePriceScaleType, MTGCoinScaleType } from '@/bot/terms';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { priceOf } from './fields';
import { MartingaleVolumeScaleDefault } from './minimum';
import { type MartingaleForm, martingaleFormProblem } from './spotForm';

// Builds the request for a new spot martingale: a bot that buys more of a coin each time its price falls by a step.

/** Quote coin of martingales with several coins. */
export const MTG_QUOTE = 'USDT';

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
  const problem = martingaleFormProblem(form);
  if (problem) throw invalidFormError(problem);
  return {
    ...martingaleTerms(form),
    total_invest: NumberCommonUtils.formatterDecimalToStr(form.invest),
    stop_loss_percentage: optionalLoss(form.stopLoss),
    unrealized_stop_loss_percentage: optionalLoss(form.unrealizedStopLoss),
  };
};

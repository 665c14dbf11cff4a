import { $st } from '@/base/texts/translate';
import { invalidForm } from '@/bot/invalidForm';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { checkCommonParamsByLocal } from './checkedRequest';
import { type GridForm, openingPrice } from './gridForm';
import { gridLevels } from './levels';
import { calculateGridRequireBalance, getPerGridValume, ordersAt } from './volume';

const isSet = (value: Numeric = '') => !new SafeDecimal(value).isZero();
const isMore = (need: Numeric, available?: Numeric) =>
  available !== undefined && new SafeDecimal(need).greaterThan(available);

/** What a grid takes of both coins at the price at which it begins. */
const bothCoins = (form: GridForm) => {
  const need = calculateOpenPositionCoinValue(form);
  if (!need) throw invalidForm($st('grid_error_no_price'));
  return need;
};

/** The request that starts a spot grid; it throws what is wrong with the form. */
export const getCreateOrderRequest = (form: GridForm) => {
  const common = checkCommonParamsByLocal(form);
  const need = form.useAllCoins ? bothCoins(form) : undefined;
  if (need && (isMore(need.needBase, form.baseAvailable) || isMore(need.needQuote, form.quoteAvailable)))
    throw invalidForm($st('trade_error_balance_not_enough'));
  return {
    ...common,
    ...(need && {
      per_volume: form.invest,
      base_total_investment: need.needBase,
      quote_total_investment: need.needQuote,
    }),
    ...(isSet(form.takeProfitDelay) && { profit_stop_delay: form.takeProfitDelay }),
    ...(isSet(form.stopLostDelay) && { loss_stop_delay: form.stopLostDelay }),
    ...(isSet(form.movingTrailingUpParam) && {
      moving_indicator_type: form.movingIndicatorType,
      moving_indicator_interval: form.movingIndicatorInterval,
      moving_indicator_param: form.movingIndicatorParam,
      moving_trailing_up_param: form.movingTrailingUpParam,
    }),
    ...(form.slippage && { slippage: form.slippage }),
    ...(form.cat_type && { cate_type: form.cat_type }),
  };
};

/** The coins that the bot will hold when it starts. */
export const calculateOpenPositionCoinValue = (form: GridForm) => {
  const { invest, symbol, earnCoin, fee = 0 } = form;
  const price = openingPrice(form);
  const funds = earnCoin === symbol.base ? { base: invest, quote: 0 } : { base: 0, quote: invest };
  const perVolume = form.useAllCoins ? invest : getPerGridValume(form, { ...funds, price });
  return calculateGridRequireBalance(form, { price, perVolume, symbol, fee });
};

/** How many times a need is covered; nothing where nothing is needed. */
const timesIn = (need: string, available: Numeric, decimals: number) =>
  isSet(need) ? [new SafeDecimal(available).toDecimalPlaces(decimals).div(need)] : [];

/** The most that each order of a grid can trade with what there is of both coins; nothing for what is no grid. */
export const mostOfEachOrder = (form: GridForm): string | undefined => {
  const { symbol, baseAvailable, quoteAvailable } = form;
  const each = calculateOpenPositionCoinValue({ ...form, useAllCoins: true, invest: '1' });
  if (!each || baseAvailable === undefined || quoteAvailable === undefined) return undefined;
  return SafeDecimal.min(
    ...timesIn(each.needBase, baseAvailable, symbol.amount),
    ...timesIn(each.needQuote, quoteAvailable, symbol.precision),
  )
    .toDecimalPlaces(symbol.amount)
    .toFixed();
};

interface Opening {
  /** What its sales need of the base coin. */
  coins: SafeDecimal;
  /** The part of the money that is in the base coin, from 0 to 1. */
  baseShare: SafeDecimal;
  /** What no order can use, in the quote coin, and as a part of the money. */
  idle: SafeDecimal;
  idleShare: SafeDecimal;
}

/** How a grid begins. Its orders trade whole steps of the pair: with large steps and many lines, much is left over. */
export const openingOf = (form: GridForm): Opening | undefined => {
  const { invest, symbol, earnCoin, useAllCoins, fee } = form;
  const price = new SafeDecimal(openingPrice(form));
  const grid = gridLevels(form);
  if (!grid || !price.greaterThan(0)) return undefined;
  // It shifts the parts by less than a thousandth: they are told without it, too.
  const withFee = new SafeDecimal(fee ?? 0).plus(1);
  const { sales, purchases } = ordersAt(grid, price);
  const cost = price.times(sales).plus(purchases).times(withFee);
  const typed = new SafeDecimal(invest);
  const all = typed.times(useAllCoins ? cost : earnCoin === symbol.base ? price : 1);
  const each = useAllCoins ? typed : all.div(cost).toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN);
  if (!each.greaterThan(0)) return undefined;
  const idle = all.minus(each.times(cost));
  const coins = each.times(sales);
  return { coins, baseShare: coins.times(price).div(all), idle, idleShare: idle.div(all) };
};

export const calculateBasePercentage = (form: GridForm): string | undefined => {
  const opening = openingOf(form);
  return opening && NumberCommonUtils.formatterDecimalToStr(opening.baseShare, 4);
};

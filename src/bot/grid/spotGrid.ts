import { $st } from '@/base/texts/translate';
import { invalidFormError } from '@/bot/invalidFormError';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { checkCommonParamsByLocal as buildValidRequest } from './checkedRequest';
import { type GridForm, startPriceOf } from './gridForm';
import { gridLevels } from './levels';
import { calculateGridRequireBalance, getPerGridValume, ordersAtPrice } from './volume';

/** An empty text counts as 0. */
const isSet = (value: Numeric = '') => !new SafeDecimal(value).isZero();
/** An unknown balance, such as a loading one, is not compared. */
const exceedsBalance = (need: Numeric, available?: Numeric) =>
  available !== undefined && new SafeDecimal(need).greaterThan(available);

/** Required amounts of both coins at the start price. Throws an error for an invalid grid. */
const requireBothAmounts = (form: GridForm) => {
  const need = calculateOpenPositionCoinValue(form);
  if (!need) throw invalidFormError($st('grid_error_no_price'));
  return need;
};

/** Builds the request for a new spot grid. Throws the first error of the form. `useAllCoins`: the grid invests both coins. */
export const getCreateOrderRequest = (form: GridForm) => {
  const common = buildValidRequest(form);
  const need = form.useAllCoins ? requireBothAmounts(form) : undefined;
  if (
    need &&
    (exceedsBalance(need.needBase, form.baseAvailable) || exceedsBalance(need.needQuote, form.quoteAvailable))
  )
    throw invalidFormError($st('trade_error_balance_not_enough'));
  return {
    ...common,
    ...(need && {
      // With `useAllCoins`, the user enters the order size instead of the investment.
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

/** Required amounts of both coins at the start price. Undefined for an invalid grid. */
export const calculateOpenPositionCoinValue = (form: GridForm) => {
  const { invest, symbol, earnCoin, fee = 0 } = form;
  const price = startPriceOf(form);
  // `earnCoin` is the coin of the investment.
  const funds = earnCoin === symbol.base ? { base: invest, quote: 0 } : { base: 0, quote: invest };
  const perVolume = form.useAllCoins ? invest : getPerGridValume(form, { ...funds, price });
  return calculateGridRequireBalance(form, { price, perVolume, symbol, fee });
};

/** Ratio of the available to the required amount. An empty list if nothing is required. */
const balanceRatio = (need: string, available: Numeric, decimals: number) =>
  isSet(need) ? [new SafeDecimal(available).toDecimalPlaces(decimals).div(need)] : [];

/** Maximum order size for the available balances, rounded down. Undefined for an invalid grid, or while loading. */
export const maxOrderSize = (form: GridForm): string | undefined => {
  const { symbol, baseAvailable, quoteAvailable } = form;
  // Amounts that orders of one coin each require. The balance divided by these is the maximum order size.
  const amountsPerCoin = calculateOpenPositionCoinValue({ ...form, useAllCoins: true, invest: '1' });
  if (!amountsPerCoin || baseAvailable === undefined || quoteAvailable === undefined) return undefined;
  return SafeDecimal.min(
    ...balanceRatio(amountsPerCoin.needBase, baseAvailable, symbol.amount),
    ...balanceRatio(amountsPerCoin.needQuote, quoteAvailable, symbol.precision),
  )
    .toDecimalPlaces(symbol.amount)
    .toFixed();
};

/** What the distribution of an investment depends on. */
type OpeningForm = Pick<
  GridForm,
  | 'top'
  | 'bottom'
  | 'count'
  | 'gridType'
  | 'invest'
  | 'earnCoin'
  | 'useAllCoins'
  | 'fee'
  | 'triggerPrice'
  | 'currentPrice'
> & { symbol: Pick<GridForm['symbol'], 'base' | 'amount'> };

interface InitialFunds {
  /** Size of each order in the base coin. */
  orderSize: SafeDecimal;
  /** Required amount of the base coin for sell orders. */
  coins: SafeDecimal;
  /** Fraction of the investment in the base coin. */
  baseShare: SafeDecimal;
  /** Unused amount in the quote coin, and its fraction of the investment. */
  idle: SafeDecimal;
  idleShare: SafeDecimal;
}

/**
 * Distribution of the investment when the grid starts. Order sizes are rounded to the pair's precision, which can leave a large
 * unused part.
 */
export const initialFundsOf = (form: OpeningForm): InitialFunds | undefined => {
  const { invest, symbol, earnCoin, useAllCoins, fee } = form;
  const price = new SafeDecimal(startPriceOf(form));
  const grid = gridLevels(form);
  if (!grid || !price.greaterThan(0)) return undefined;
  // An unknown fee changes the result by less than 0.1 %, so it may be missing.
  const feeFactor = new SafeDecimal(fee ?? 0).plus(1);
  const { sellOrderCount, buyCost } = ordersAtPrice(grid, price);
  // Cost of orders of one coin each. The investment divided by it is the order size.
  const cost = price.times(sellOrderCount).plus(buyCost).times(feeFactor);
  const enteredAmount = new SafeDecimal(invest);
  /**
   * Value of one unit of the entered amount in the quote coin. With `useAllCoins`, users enter the size of each order, otherwise an
   * amount of `earnCoin`.
   */
  const valueFactor = () => {
    if (useAllCoins) return cost;
    return earnCoin === symbol.base ? price : 1;
  };
  // In the quote coin.
  const investment = enteredAmount.times(valueFactor());
  const orderSize = useAllCoins
    ? enteredAmount
    : investment.div(cost).toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN);
  if (!orderSize.greaterThan(0)) return undefined;
  const idle = investment.minus(orderSize.times(cost));
  const coins = orderSize.times(sellOrderCount);
  return {
    orderSize,
    coins,
    baseShare: coins.times(price).div(investment),
    idle,
    idleShare: idle.div(investment),
  };
};

/** Fraction of the investment in the base coin, such as "0.6". */
export const calculateBasePercentage = (form: GridForm): string | undefined => {
  const opening = initialFundsOf(form);
  return opening && NumberCommonUtils.formatterDecimalToStr(opening.baseShare, 4);
};

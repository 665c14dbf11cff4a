import { $st } from '@/base/texts/translate';
import { invalidFormError } from '@/bot/invalidFormError';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { checkCommonParamsByLocal as buildValidRequest } from './checkedRequest';
import { type GridForm, startPriceOf } from './gridForm';
import { gridLevels } from './levels';
import { calculateGridRequireBalance, getPerGridValume, ordersAtPrice } from './volume';

// A spot grid is a bot that buys and sells a coin repeatedly within a price range. The field `invest` of its form has two
// meanings:
//
// - If the grid invests one coin (`earnCoin`), it is the investment, from which the size of the orders is calculated.
// - If it invests both coins of the pair (`useAllCoins`), it is the size of each order, from which the investment is calculated.
//
// `calculateOpenPositionCoinValue` returns what the user must have of both coins, with a reserve for fees. `initialFundsOf`
// predicts how the server distributes an investment, which has no such reserve.

/** An empty text counts as 0. */
const isSet = (value: Numeric = '') => !new SafeDecimal(value).isZero();
/** An unknown balance, such as a loading one, is not compared. */
const exceedsBalance = (required: Numeric, available?: Numeric) =>
  available !== undefined && new SafeDecimal(required).greaterThan(available);

/** Investment of a grid that invests both coins. Throws an error if the grid is invalid, or the user has too little of a coin. */
const bothCoinsInvestment = (form: GridForm) => {
  const orderSize = form.invest;
  const required = requiredCoins(form, orderSize);
  if (!required) throw invalidFormError($st('grid_error_no_price'));
  const { needBase, needQuote } = required;
  if (exceedsBalance(needBase, form.baseAvailable) || exceedsBalance(needQuote, form.quoteAvailable))
    throw invalidFormError($st('trade_error_balance_not_enough'));
  return { per_volume: orderSize, base_total_investment: needBase, quote_total_investment: needQuote };
};

/** Builds the request for a new spot grid. Throws the first error of the form. */
export const getCreateOrderRequest = (form: GridForm) => {
  const commonFields = buildValidRequest(form);
  return {
    ...commonFields,
    ...(form.useAllCoins && bothCoinsInvestment(form)),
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

/** Required amounts of both coins at the start price for orders of this size. Undefined for an invalid grid. */
const requiredCoins = (form: GridForm, orderSize: Numeric) => {
  const { symbol, fee = 0 } = form;
  return calculateGridRequireBalance(form, {
    price: startPriceOf(form),
    perVolume: orderSize,
    symbol,
    fee,
  });
};

/** The entered order size, or the one that results from the entered investment. */
const orderSizeOf = (form: GridForm): Numeric => {
  if (form.useAllCoins) return form.invest;
  const investment = form.invest;
  const isInBase = form.earnCoin === form.symbol.base;
  const funds = isInBase ? { base: investment, quote: 0 } : { base: 0, quote: investment };
  return getPerGridValume(form, { ...funds, price: startPriceOf(form) });
};

/** Required amounts of both coins at the start price. */
export const calculateOpenPositionCoinValue = (form: GridForm) => requiredCoins(form, orderSizeOf(form));

/** Ratio of the available to the required amount. An empty list if nothing is required. */
const balanceRatio = (required: string, available: Numeric, decimals: number) =>
  isSet(required) ? [new SafeDecimal(available).toDecimalPlaces(decimals).div(required)] : [];

/** Maximum order size for the available balances, rounded down. Undefined for an invalid grid, or while loading. */
export const maxOrderSize = (form: GridForm): string | undefined => {
  const { symbol, baseAvailable, quoteAvailable } = form;
  // What the grid requires if each order trades one coin. The balance divided by that is the maximum order size.
  const amountsPerCoin = requiredCoins(form, 1);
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
  /** Amount of the base coin for the sell orders, and its value as a fraction of the investment. */
  coins: SafeDecimal;
  baseShare: SafeDecimal;
  /** Unused amount in the quote coin, and its fraction of the investment. */
  idle: SafeDecimal;
  idleShare: SafeDecimal;
}

/**
 * Calculates the order size from the investment, or the other way round, depending on which one the form contains. `cost`: cost of
 * the whole grid if each order trades one coin.
 */
const orderSizeAndInvestment = (
  { invest, symbol, earnCoin, useAllCoins }: OpeningForm,
  { price, cost }: Record<'price' | 'cost', SafeDecimal>,
) => {
  if (useAllCoins) {
    const orderSize = new SafeDecimal(invest);
    return { orderSize, investment: orderSize.times(cost) };
  }
  const enteredInvestment = new SafeDecimal(invest);
  // In the quote coin.
  const investment = earnCoin === symbol.base ? enteredInvestment.times(price) : enteredInvestment;
  const orderSize = investment.div(cost).toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN);
  return { orderSize, investment };
};

/**
 * Distribution of the investment when the grid starts. Order sizes are rounded to the pair's precision, which can leave a large
 * unused part.
 */
export const initialFundsOf = (form: OpeningForm): InitialFunds | undefined => {
  const price = new SafeDecimal(startPriceOf(form));
  const grid = gridLevels(form);
  if (!grid || !price.greaterThan(0)) return undefined;
  // An unknown fee changes the result by less than 0.1 %, so it may be missing.
  const feeFactor = new SafeDecimal(form.fee ?? 0).plus(1);
  const { sellOrderCount, buyCost } = ordersAtPrice(grid, price);
  const cost = price.times(sellOrderCount).plus(buyCost).times(feeFactor);
  const { orderSize, investment } = orderSizeAndInvestment(form, { price, cost });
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
  const initialFunds = initialFundsOf(form);
  return initialFunds && NumberCommonUtils.formatterDecimalToStr(initialFunds.baseShare, 4);
};

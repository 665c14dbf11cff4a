import { $st } from '@/base/texts/translate';
import { invalidFormError } from '@/bot/invalidFormError';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { checkCommonParamsByLocal as buildValidRequest } from './checkedRequest';
import { type GridForm, startPriceOf } from './gridForm';
import { initialFundsOf } from './initialFunds';
import { calculateGridRequireBalance, getPerGridValume } from './volume';

// Creates spot grids: bots that buy and sell a coin repeatedly within a price range. `initialFunds` predicts how the server
// distributes an investment. The functions here calculate what the user must have, which includes a reserve for fees.

/** Size of each order in the base coin. */
const orderSizeOf = (form: GridForm): Numeric => {
  // Grids that invest both coins start with the order size that the user has entered. All others start with an investment.
  if (form.useAllCoins) return form.invest;
  const investment = form.invest;
  const isInBase = form.earnCoin === form.symbol.base;
  const funds = isInBase ? { base: investment, quote: 0 } : { base: 0, quote: investment };
  return getPerGridValume(form, { ...funds, price: startPriceOf(form) });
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

/** Required amounts of both coins at the start price. */
export const calculateOpenPositionCoinValue = (form: GridForm) => requiredCoins(form, orderSizeOf(form));

/** An empty text counts as 0. */
const isSet = (value: Numeric = '') => !new SafeDecimal(value).isZero();
/** An unknown balance, such as a loading one, is not compared. */
const exceedsBalance = (required: Numeric, available?: Numeric) =>
  available !== undefined && new SafeDecimal(required).greaterThan(available);

/** Investment of a grid that invests both coins. Throws an error if the grid is invalid, or the user has too little of a coin. */
const bothCoinsInvestment = (form: GridForm) => {
  const orderSize = orderSizeOf(form);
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

/** Ratio of the available to the required amount. An empty list if nothing is required. */
const balanceRatio = (required: string, available: Numeric, decimals: number) =>
  isSet(required) ? [new SafeDecimal(available).toDecimalPlaces(decimals).div(required)] : [];

/** Maximum order size for the available balances, rounded down. Undefined for an invalid grid, or while loading. */
export const maxOrderSize = (form: GridForm): string | undefined => {
  const { symbol, baseAvailable, quoteAvailable } = form;
  // The required amounts grow in proportion to the order size, so the balances divided by these are the maximum.
  const requiredForSizeOne = requiredCoins(form, 1);
  if (!requiredForSizeOne || baseAvailable === undefined || quoteAvailable === undefined) return undefined;
  return SafeDecimal.min(
    ...balanceRatio(requiredForSizeOne.needBase, baseAvailable, symbol.amount),
    ...balanceRatio(requiredForSizeOne.needQuote, quoteAvailable, symbol.precision),
  )
    .toDecimalPlaces(symbol.amount)
    .toFixed();
};

/** Fraction of the investment in the base coin, such as "0.6". */
export const calculateBasePercentage = (form: GridForm): string | undefined => {
  const initialFunds = initialFundsOf(form);
  return initialFunds && NumberCommonUtils.formatterDecimalToStr(initialFunds.baseShare, 4);
};

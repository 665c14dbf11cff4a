import { $st } from '@/base/texts/translate';
import { fractionOf } from '@/bot/create/formNumbers';
import { feesProblemText } from '@/bot/feesProblemText';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { SmartTradeType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { priceWithFee } from '@/spot/orders/fees';
import { parseAmountSupportTrading, parseCostSupportTrading, parsePriceSupportTrading } from './parse';

/**
 * Values of the form. Empty or undefined if not set. The kind of trade depends on `smartType`:
 * - Undefined: buys at the price `buy`, or immediately without one, and then sells at `takeProfit` or `stopLoss`.
 * - `smart_trade_buy_only` and `smart_trade_sell_only`: one trade, when the price has reached `trigger` and then reverses.
 */
export interface SmartTradeForm {
  symbol: ExchangeSymbol;
  smartType?: keyof typeof SmartTradeType;
  /** Purchase price. Empty for a market order, whose `amount` is in the quote coin. */
  buy?: string;
  /** Price at which a trade with a `smartType` starts to wait for the reversal. */
  trigger?: string;
  /** In the base coin, except for market orders. */
  amount: string;
  /** Price, like `stopLoss`. */
  takeProfit?: string;
  stopLoss?: string;
  /** Percentage by which the price must reverse before the bot trades. Without `smartType`, only for the take-profit. */
  trailingPercent?: string;
  baseAvailable: Numeric;
  quoteAvailable: Numeric;
  /** Fee rate per order, as a fraction. Added to the cost. */
  feeRate?: Numeric;
}

/**
 * Maximum cost of an `amount` of 1, with fees. Multiplied by the whole amount, it must not exceed the balance: that of the base
 * coin for sales, and otherwise that of the quote coin.
 */
export const smartTradeCost = (
  form: Pick<SmartTradeForm, 'smartType' | 'buy' | 'trigger' | 'trailingPercent' | 'feeRate'>,
): SafeDecimal => {
  const { smartType, buy = '', trigger = '', trailingPercent, feeRate } = form;
  const isSale = smartType === SmartTradeType.smart_trade_sell_only;
  const isMarketOrder = !smartType && !isPositive(buy);
  // Sales spend the amount itself. That of a market order is already in the quote coin.
  if (isSale || isMarketOrder) return new SafeDecimal(1);
  // A trailing purchase can cost more than its trigger, as it waits until the price has risen again.
  const price = smartType
    ? new SafeDecimal(fractionOf(trailingPercent)).plus(1).times(new SafeDecimal(trigger))
    : new SafeDecimal(buy);
  return priceWithFee(price, feeRate);
};

export const checkTrailing = (percent = '') => {
  if (!isPositive(percent)) throw invalidFormError($st('trade_error_input_trailing_percent'));
  // A price can't fall by 100 %.
  if (new SafeDecimal(percent).greaterThanOrEqualTo(100))
    throw invalidFormError($st('trade_error_trailing_percent_high'));
};

/**
 * Returns an error text if the price is unknown or already beyond the trigger. A sale waits until the price has risen to its
 * trigger, and a purchase until it has fallen.
 */
export const triggerProblemOf = (
  side: 'buy' | 'sell',
  trigger: string,
  latest: Numeric = '',
): string | undefined => {
  if (!isPositive(latest)) return $st('grid_error_no_price');
  if (side === 'sell')
    return new SafeDecimal(trigger).lessThan(latest) ? $st('trailing_trigger_above_price') : undefined;
  return new SafeDecimal(trigger).greaterThan(latest) ? $st('trailing_trigger_below_price') : undefined;
};

export const checkTrigger = (...args: Parameters<typeof triggerProblemOf>) => {
  const problem = triggerProblemOf(...args);
  if (problem) throw invalidFormError(problem);
};

const checkBalance = (form: SmartTradeForm, amount: SafeDecimal) => {
  const isSale = form.smartType === SmartTradeType.smart_trade_sell_only;
  if (amount.times(smartTradeCost(form)).greaterThan(isSale ? form.baseAvailable : form.quoteAvailable))
    throw invalidFormError($st('trade_error_balance_not_enough'));
};

const trailingRequest = (form: SmartTradeForm, latest: Numeric) => {
  const { symbol, smartType, trigger = '', trailingPercent = '' } = form;
  if (!isPositive(trigger)) throw invalidFormError($st('trade_error_input_trigger_price'));
  const price = parsePriceSupportTrading(trigger, symbol);
  const isSale = smartType === SmartTradeType.smart_trade_sell_only;
  checkTrigger(isSale ? 'sell' : 'buy', trigger, latest);
  checkTrailing(trailingPercent);
  const amount = parseAmountSupportTrading(form.amount, symbol, price);
  checkBalance(form, amount);
  return {
    smart_type: smartType,
    // Sales don't need a price. For purchases, the server would treat the amount as quote coin if `buy` was 0.
    buy: isSale ? '0' : price.toFixed(),
    trigger: price.toFixed(),
    amount: amount.toFixed(),
    trailing_percentage: fractionOf(trailingPercent),
  };
};

const purchaseOf = (form: SmartTradeForm, latest: Numeric) => {
  const { symbol, buy = '' } = form;
  const price = isPositive(buy) ? parsePriceSupportTrading(buy, symbol) : undefined;
  const amount = price
    ? parseAmountSupportTrading(form.amount, symbol, price)
    : parseCostSupportTrading(form.amount, symbol, latest);
  checkBalance(form, amount);
  return { buy: price?.toFixed() ?? '0', amount: amount.toFixed() };
};

/** A limit above the market price is filled at the market price. */
const isFilledAtMarket = (buy: string, latest: Numeric): boolean =>
  !isPositive(buy) || new SafeDecimal(buy).greaterThanOrEqualTo(latest);

/**
 * Whether a trailing take-profit can sell below the purchase price. After reaching the take-profit, it waits until the price has
 * fallen from its peak by `trailingPercent`. So at worst, it sells at this distance below the take-profit.
 */
export const canTrailIntoLoss = (
  {
    buy = '',
    takeProfit = '',
    trailingPercent,
  }: Pick<SmartTradeForm, 'buy' | 'takeProfit' | 'trailingPercent'>,
  latest: Numeric,
): boolean => {
  if (!isPositive(takeProfit) || !isPositive(trailingPercent)) return false;
  const lowestSalePrice = new SafeDecimal(1).minus(fractionOf(trailingPercent)).times(takeProfit);
  const purchasePrice = isFilledAtMarket(buy, latest) ? latest : buy;
  return lowestSalePrice.lessThan(purchasePrice);
};

const checkStops = ({ buy = '', takeProfit, stopLoss, feeRate }: SmartTradeForm, latest: Numeric) => {
  const isAtMarket = isFilledAtMarket(buy, latest);
  const price = isAtMarket ? latest : buy;
  if (isPositive(takeProfit)) {
    const profitPercent = new SafeDecimal(takeProfit).div(price).minus(1).times(100);
    if (!profitPercent.greaterThan(0)) throw invalidFormError($st('smart_trade_take_profit_above'));
    const feesProblem = feeRate === undefined ? undefined : feesProblemText(profitPercent, feeRate);
    if (feesProblem) throw invalidFormError(feesProblem);
  }
  if (isPositive(stopLoss) && new SafeDecimal(stopLoss).greaterThanOrEqualTo(price))
    throw invalidFormError(
      $st(isAtMarket ? 'grid_bullish_stop_loss_error_2' : 'smart_trade_stop_loss_below'),
    );
};

/** Builds the `smartTradeParams` of a creation, in which "0" means "not set". Throws the first error of the form. */
export const getSmartTradeRequest = (form: SmartTradeForm, latest: Numeric) => {
  const { symbol, takeProfit, stopLoss, trailingPercent } = form;
  const pair = { base: symbol.base, quote: symbol.quote };
  if (form.smartType) return { ...pair, ...trailingRequest(form, latest) };
  if (!isPositive(latest)) throw invalidFormError($st('grid_error_no_price'));
  const purchase = purchaseOf(form, latest);
  checkStops(form, latest);
  if (trailingPercent) checkTrailing(trailingPercent);
  const priceOf = (price?: string) => NumberCommonUtils.formatterDecimalToStr(price, symbol.precision) || '0';
  return {
    ...pair,
    ...purchase,
    smart_type: 'smart_trade',
    trigger: '0',
    profit_stop: priceOf(takeProfit),
    loss_stop: priceOf(stopLoss),
    trailing_percentage: trailingPercent ? fractionOf(trailingPercent) : '0',
  };
};

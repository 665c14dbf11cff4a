import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { toNumberOrZero } from '@/network/answer/fields';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type GridForm, startPriceOf } from './gridForm';

const textOf = NumberCommonUtils.formatterDecimalToStr;

/** "1": the price must rise to the trigger. "-1": it must fall. */
export const getConditionDirection = (trigger?: Numeric, reference?: Numeric): '1' | '-1' | undefined => {
  if (!isPositive(trigger) || !isPositive(reference)) return undefined;
  return new SafeDecimal(trigger).lessThan(new SafeDecimal(reference)) ? '-1' : '1';
};

type OpeningForm = Pick<
  GridForm,
  'openPriceLimit' | 'triggerPrice' | 'currentPrice' | 'useAllCoins' | 'trend' | 'symbol'
>;

/**
 * Calculates the worst acceptable price for the trade with which a grid starts: the highest for a purchase (`buy`), the lowest for
 * a sale (`sell`). Despite its name, checks nothing. Returns an empty object without a limit.
 */
export const GridCheckOpenPositionPriceLimit = (form: OpeningForm) => {
  const price = startPriceOf(form);
  // If the user has accepted a limit, the form has an explicit `false`. Without a limit, it is undefined, or `true` for grids that
  // invest both coins and never have one.
  if (form.useAllCoins !== false) return {};
  if (!isPositive(form.openPriceLimit) || !isPositive(price)) return {};
  const isLong = form.trend === GridFuturesTrend.long;
  // `openPriceLimit` is a fraction of the start price.
  const maxDeviation = new SafeDecimal(form.openPriceLimit).times(isLong ? 1 : -1);
  const limit = textOf(maxDeviation.plus(1).times(price), form.symbol.precision);
  return isLong ? { buy: limit } : { sell: limit };
};

/** Price that the bot waits for before it starts, and the direction from which the market has to reach it. */
const startConditionOf = (form: GridForm) => {
  const { triggerPrice, currentPrice, conditionDirection, trend } = form;
  // The market is closed at the moment. The bot starts once it is open and the price is at least as good as the last one: at most
  // as high for a long grid, at least as high for a short one.
  if (form.enableCloseMarketPreset && !isPositive(triggerPrice)) {
    const direction = { [GridFuturesTrend.long]: '-1', [GridFuturesTrend.short]: '1' }[trend];
    return { condition: textOf(currentPrice), condition_direction: direction };
  }
  // A direction in the form takes precedence over the one from the current price to the trigger.
  const direction =
    triggerPrice && conditionDirection
      ? String(conditionDirection)
      : getConditionDirection(triggerPrice, currentPrice);
  return { condition: textOf(triggerPrice), condition_direction: direction };
};

/** Converts a form to a request. Doesn't change the form, so that a later attempt uses the price at that time. */
export const convertToGridProRequestParams = (form: GridForm) => {
  const { symbol, earnCoin } = form;
  const invest = textOf(form.invest) || '0';
  const limits = GridCheckOpenPositionPriceLimit(form);
  return {
    base: symbol.base,
    quote: symbol.quote,
    type: form.botType,
    top: textOf(form.top),
    bottom: textOf(form.bottom),
    row: toNumberOrZero(form.count),
    grid_type: form.gridType,
    earn_coin: earnCoin,
    trend: form.trend,
    // The investment is in `earnCoin`. With `useAllCoins`, `getCreateOrderRequest` in `spotGrid.ts` replaces these two.
    base_total_investment: earnCoin === symbol.base ? invest : '0',
    quote_total_investment: earnCoin === symbol.quote ? invest : '0',
    loss_stop: textOf(form.stopLostPrice),
    loss_stop_limit_price: textOf(form.stopLostLimitPrice),
    loss_stop_high: textOf(form.stopLostHighPrice),
    loss_stop_limit_high_price: textOf(form.stopLostLimitHighPrice),
    loss_stop_type: form.slStopType,
    profit_stop: textOf(form.takeProfitPrice),
    profit_stop_limit_price: textOf(form.takeProfitLimitPrice),
    profit_stop_type: form.tpStopType,
    ...startConditionOf(form),
    open_position_buy_limit: limits.buy,
    open_position_sell_limit: limits.sell,
    open_price: textOf(form.currentPrice),
    // Grids with borrowed funds replace this.
    leverage: '1',
    close_sell_model_profit_stop: form.closeSellModelProfitStop,
    close_sell_model_loss_stop: form.closeSellModelLossStop,
    extra_margin: '',
    share_profit_type: form.shareProfitType,
  };
};
export type GridRequest = ReturnType<typeof convertToGridProRequestParams>;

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
 * Worst acceptable price for the trade with which a grid starts: the highest for a purchase (`buy`), the lowest for a sale
 * (`sell`). Empty without a limit.
 */
const openingPriceLimitOf = (form: OpeningForm): { buy?: string; sell?: string } => {
  const price = startPriceOf(form);
  // Grids that invest both coins have no limit, nor do forms that don't say which coins they invest.
  const investsOneCoin = form.useAllCoins === false;
  if (!investsOneCoin) return {};
  if (!isPositive(form.openPriceLimit) || !isPositive(price)) return {};
  const isLong = form.trend === GridFuturesTrend.long;
  // `openPriceLimit` is a fraction of the start price.
  const maxDeviation = new SafeDecimal(form.openPriceLimit).times(isLong ? 1 : -1);
  const limit = textOf(maxDeviation.plus(1).times(price), form.symbol.precision);
  return isLong ? { buy: limit } : { sell: limit };
};
export { openingPriceLimitOf as GridCheckOpenPositionPriceLimit };

/** Direction in which the price has to move to the trigger price. By default, it follows from the current price. */
const triggerDirectionOf = ({ triggerPrice, currentPrice, conditionDirection }: GridForm) =>
  triggerPrice && conditionDirection
    ? String(conditionDirection)
    : getConditionDirection(triggerPrice, currentPrice);

/** Direction to a better price: a lower one for a long grid, a higher one for a short one. */
const betterPriceDirection: Partial<Record<string, string>> = {
  [GridFuturesTrend.long]: '-1',
  [GridFuturesTrend.short]: '1',
};

/** Price that the bot waits for before it starts, and the direction in which the price has to move to it. */
const startConditionOf = (form: GridForm) => {
  const waitsForMarket = form.enableCloseMarketPreset && !isPositive(form.triggerPrice);
  // The market is closed at the moment. The bot starts once it is open and the price is at least as good as the last one.
  if (waitsForMarket)
    return { condition: textOf(form.currentPrice), condition_direction: betterPriceDirection[form.trend] };
  return { condition: textOf(form.triggerPrice), condition_direction: triggerDirectionOf(form) };
};

/** Converts the form of a grid to a request. */
export const convertToGridProRequestParams = (form: GridForm) => {
  const { symbol, earnCoin } = form;
  const invest = textOf(form.invest) || '0';
  const openingLimit = openingPriceLimitOf(form);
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
    // The investment is in `earnCoin`. If the grid invests both coins, the caller replaces the two amounts.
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
    open_position_buy_limit: openingLimit.buy,
    open_position_sell_limit: openingLimit.sell,
    open_price: textOf(form.currentPrice),
    // For grids without a loan. For others, the caller replaces it.
    leverage: '1',
    close_sell_model_profit_stop: form.closeSellModelProfitStop,
    close_sell_model_loss_stop: form.closeSellModelLossStop,
    extra_margin: '',
    share_profit_type: form.shareProfitType,
  };
};
export type GridRequest = ReturnType<typeof convertToGridProRequestParams>;

import type { FormatNum } from '@/base/texts/numbers';
import { $st as translate } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { GridChange } from '@/bot/detail/records/gridChanges';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { GridAdjustPositionType } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface DisplayOptions {
  baseDisplay: string;
  quote: string;
  num: FormatNum;
}

/** Balance of a closed grid at its end, and whether its coins were sold. Undefined if it held nothing. */
const closedGridText = (
  // Closings have a `BotOrderCloseModel` as `investCoin`.
  { baseAmount, quoteAmount, investCoin: closeMode }: GridChange,
  { baseDisplay, quote, num }: DisplayOptions,
) => {
  const isSold = closeMode !== BotOrderCloseModel.NOT_SELL;
  const coin = closeMode === BotOrderCloseModel.TO_USDT ? 'USDT' : quote;
  const amounts = [
    [baseAmount, baseDisplay],
    [quoteAmount, quote],
  ].filter(([amount]) => Number(amount) > 0);
  if (!amounts.length) return undefined;
  const balanceText = amounts
    .map(([amount = '', name = '']) => readableAmount(num, amount, name))
    .join(' + ');
  const hasOthers = amounts.some(([, name]) => name !== coin);
  return translate(isSold && hasOthers ? 'bot_records_end_sold' : 'bot_records_end_kept', {
    held: balanceText,
    coin,
  });
};

/** Explains the closing of an older grid, as the server records it. Undefined if there is nothing to explain. */
const olderClosingText = (change: GridChange, { baseDisplay, quote, num }: DisplayOptions) => {
  const quoteChange = new SafeDecimal(change.quoteAmount);
  const areAmountsKnown = !quoteChange.plus(change.baseAmount).isNaN();
  // For closings, `invested` is 1 if the coins were sold. Otherwise, the text names no amounts.
  const areCoinsSold = new SafeDecimal(change.invested).equals(1);
  if (!areAmountsKnown || !areCoinsSold) return translate('grid_position_close_des_2');
  if (change.investCoin === BotOrderCloseModel.TO_USDT)
    // "0.5 ETH and 0.01 BTC were sold into USDT". Despite its name, `base` is the amount of the quote coin in this text.
    return translate('grid_position_close_des_1', {
      amount: `${num(change.baseAmount)} ${baseDisplay}`,
      base: readableAmount(num, quoteChange, quote),
    });
  // Here, `amount` is the number of base coins that the user got.
  return new SafeDecimal(change.amount).isZero()
    ? undefined
    : translate('grid_position_close_des_1_1', { amount: num(change.amount), base: baseDisplay });
};

/** Explains a change. Undefined if the amounts on its card are enough. */
export const gridChangeText = (change: GridChange, options: DisplayOptions): string | undefined => {
  const { baseDisplay, quote, num } = options;
  // Change of the grid's balance in the quote coin. Negative if it was spent on base coins.
  const quoteChange = new SafeDecimal(change.quoteAmount);
  const values = { base: baseDisplay, quote: readableAmount(num, quoteChange, quote, 'never') };
  // The server also records changes that have failed.
  if (change.error !== undefined && change.type !== GridAdjustPositionType.close)
    return translate(
      change.error === 'per_volume_hit_amount_min'
        ? 'grid_position_adjust_params_error_per_volume_hit_amount_min'
        : 'grid_futures_record_failed',
    );
  if (change.type === GridAdjustPositionType.addPosition)
    // Added money can buy coins immediately: "BTC was bought for 100 USDT".
    return quoteChange.isNegative() && new SafeDecimal(change.baseAmount).greaterThan(0)
      ? translate('grid_position_add_position_des_1', values)
      : undefined;
  // Newer grids have a closing from `withClosingEntry`, with their whole balance. Older ones only have that of the server.
  if (change.isWhole) return closedGridText(change, options);
  if (change.type === GridAdjustPositionType.close) return olderClosingText(change, options);
  if (change.type !== GridAdjustPositionType.adjustParams) return undefined;
  // The grid's own coins were enough for the new settings, so nothing was traded.
  if (new SafeDecimal(change.invested).isZero() && new SafeDecimal(change.baseAmount).isZero())
    return translate('grid_position_adjust_params_des');
  // The new settings can require more coins.
  return quoteChange.isNegative() ? translate('grid_adjust_des_1', values) : undefined;
};

import type { FormatNum } from '@/base/texts/numbers';
import { $st as translate } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { GridChange } from '@/bot/detail/records/gridChanges';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { GridAdjustPositionType } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Explains the changes in the history of a spot grid, such as added money. The server records the closing of a grid in the same
// fields as other changes, but with other meanings. So the functions for closings below give these fields names of their own.

interface DisplayOptions {
  baseDisplay: string;
  quote: string;
  num: FormatNum;
}

/** Balance of a closed grid at its end, and whether its coins were sold. Undefined if it held nothing. */
const closedGridText = (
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
const olderClosingText = (
  { baseAmount, quoteAmount, invested: soldFlag, investCoin: closeMode, amount: receivedCoins }: GridChange,
  { baseDisplay, quote, num }: DisplayOptions,
) => {
  const quoteChange = new SafeDecimal(quoteAmount);
  const areAmountsKnown = !quoteChange.plus(baseAmount).isNaN();
  const areCoinsSold = new SafeDecimal(soldFlag).equals(1);
  // This text names no amounts.
  if (!areAmountsKnown || !areCoinsSold) return translate('grid_position_close_des_2');
  if (closeMode === BotOrderCloseModel.TO_USDT)
    // "0.5 ETH and 0.01 BTC were sold into USDT". Despite its name, `base` is the amount of the quote coin in this text.
    return translate('grid_position_close_des_1', {
      amount: `${num(baseAmount)} ${baseDisplay}`,
      base: readableAmount(num, quoteChange, quote),
    });
  return new SafeDecimal(receivedCoins).isZero()
    ? undefined
    : translate('grid_position_close_des_1_1', { amount: num(receivedCoins), base: baseDisplay });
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
  // Set for the closing of a newer grid: the amounts are its whole balance at the end. Its type is `close`, too, so this line
  // must come before the next one, which is for the server's record of an older grid.
  if (change.isWhole) return closedGridText(change, options);
  if (change.type === GridAdjustPositionType.close) return olderClosingText(change, options);
  if (change.type !== GridAdjustPositionType.adjustParams) return undefined;
  // The grid's own coins were enough for the new settings, so nothing was traded.
  if (new SafeDecimal(change.invested).isZero() && new SafeDecimal(change.baseAmount).isZero())
    return translate('grid_position_adjust_params_des');
  // The new settings can require more coins.
  return quoteChange.isNegative() ? translate('grid_adjust_des_1', values) : undefined;
};

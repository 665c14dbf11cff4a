import type { FormatNum } from '@/base/texts/numbers';
import { $st as translate } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { type GridClosing, type GridHistoryEntry, isClosingEntry } from '@/bot/detail/records/gridChanges';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { GridAdjustPositionType } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Explains the entries in the history of a spot grid: its changes, such as added money, and its closing.

interface DisplayOptions {
  baseDisplay: string;
  quote: string;
  num: FormatNum;
}

/** Closing of a newer grid: its balance at the end, and whether its coins were sold. Undefined if it held nothing. */
const closedGridText = (
  { baseAmount, quoteAmount, closeMode }: GridClosing,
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
  const hasOtherCoins = amounts.some(([, name]) => name !== coin);
  return translate(isSold && hasOtherCoins ? 'bot_records_end_sold' : 'bot_records_end_kept', {
    held: balanceText,
    coin,
  });
};

/** Closing of an older grid: what was sold into USDT, or returned as coins. Undefined if there is nothing to explain. */
const payoutText = (
  { baseAmount, quoteAmount, closeMode }: GridClosing,
  { hasDetails, returnedCoins }: NonNullable<GridClosing['payout']>,
  { baseDisplay, quote, num }: DisplayOptions,
) => {
  const areAmountsKnown = [baseAmount, quoteAmount].every((amount) => !new SafeDecimal(amount).isNaN());
  // "What was left was returned", without amounts.
  if (!hasDetails || !areAmountsKnown) return translate('grid_position_close_des_2');
  if (closeMode === BotOrderCloseModel.TO_USDT) {
    const baseText = `${num(baseAmount)} ${baseDisplay}`;
    const quoteText = readableAmount(num, quoteAmount, quote);
    // "{amount} and {base} were sold into USDT".
    return translate('grid_position_close_des_1', { amount: baseText, base: quoteText });
  }
  if (new SafeDecimal(returnedCoins).isZero()) return undefined;
  // "Returned: 0.5 ETH".
  return translate('grid_position_close_des_1_1', { amount: num(returnedCoins), base: baseDisplay });
};

/** Explains an entry. Undefined if the amounts on its card are enough. */
export const gridChangeText = (change: GridHistoryEntry, options: DisplayOptions): string | undefined => {
  if (isClosingEntry(change))
    return change.payout ? payoutText(change, change.payout, options) : closedGridText(change, options);
  const { baseDisplay, quote, num } = options;
  // Change of the grid's balance in the quote coin. Negative if it was spent on base coins.
  const quoteChange = new SafeDecimal(change.quoteAmount);
  const values = { base: baseDisplay, quote: readableAmount(num, quoteChange, quote, 'never') };
  // The server also records changes that have failed.
  if (change.error !== undefined)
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
  if (change.type !== GridAdjustPositionType.adjustParams) return undefined;
  // The grid's own coins were enough for the new settings, so nothing was traded.
  if (new SafeDecimal(change.invested).isZero() && new SafeDecimal(change.baseAmount).isZero())
    return translate('grid_position_adjust_params_des');
  // The new settings can require more coins.
  return quoteChange.isNegative() ? translate('grid_adjust_des_1', values) : undefined;
};

import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { riskNotes } from '@/bot/futuresGrid/riskNotes';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Formats the absolute value of a stop ratio. Undefined if it isn't set, as `SafeDecimal` reads an empty text as 0. */
const stopText = (ratio: unknown) => {
  const fraction = new SafeDecimal(toOptionalText(ratio) ?? '').abs();
  return fraction.isZero() ? undefined : $num(fraction, { style: 'percent', precision: 2 });
};

/**
 * Summary of a new bot that copies an expert's signals, for the user's confirmation. Rows without a value are hidden.
 * `gridProParam`: the server's name for the settings of any bot, not only of grids.
 */
export const smartCopySummary = (
  { gridProParam: fields = {} }: OrderRequest,
  { precision, coin }: { precision: number; coin: string },
): Summary => ({
  rows: [
    { title: $st('smart_copy_choose_signal_title'), value: toOptionalText(fields.signal_name) },
    {
      about: 'invested',
      title: $st('bot_grid_confirm_invest'),
      value: formatRequestNumber(fields.amount, { precision, coin }),
    },
    {
      title: $st('bot_leverage_title'),
      value: fields.leverage ? `${toOptionalText(fields.leverage)}x` : undefined,
    },
    { title: $st('copy_compound'), value: fields.compound === true ? $st('copy_compound_yes') : undefined },
    { title: $st('trade_take_profit'), value: stopText(fields.profit_stop_ratio) },
    { title: $st('trade_stop_loss'), value: stopText(fields.loss_stop_ratio) },
  ],
  // Only futures bots have a leverage. They can be liquidated, but at which price is unknown until a signal opens a position, so
  // that the summary can only warn of the risk in general.
  notes: fields.leverage ? riskNotes({ hasStopLoss: stopText(fields.loss_stop_ratio) !== undefined }) : [],
});

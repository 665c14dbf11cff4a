import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Formats the absolute value of a stop ratio. Undefined if it isn't set. */
const stopText = (ratio: unknown) => {
  const part = new SafeDecimal(toOptionalText(ratio) ?? '').abs();
  return part.isZero() ? undefined : $num(part, { style: 'percent', precision: 2 });
};

/** Summary of a signal copy for the confirmation. */
export const smartCopySummary = (
  { gridProParam: sent = {} }: OrderRequest,
  { precision, coin }: { precision: number; coin: string },
): Summary => ({
  rows: [
    { title: $st('smart_copy_choose_signal_title'), value: toOptionalText(sent.signal_name) },
    {
      about: 'invested',
      title: $st('bot_grid_confirm_invest'),
      value: formatRequestNumber(sent.amount, { precision, coin }),
    },
    {
      title: $st('bot_leverage_title'),
      value: sent.leverage ? `${toOptionalText(sent.leverage)}x` : undefined,
    },
    { title: $st('copy_compound'), value: sent.compound === true ? $st('copy_compound_yes') : undefined },
    { title: $st('trade_take_profit'), value: stopText(sent.profit_stop_ratio) },
    { title: $st('trade_stop_loss'), value: stopText(sent.loss_stop_ratio) },
  ],
});

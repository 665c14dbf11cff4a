import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { SeenName } from '@/change/createChangeDefiner';
import { leverageText } from '@/futures/account/leverageText';
import { displayedQuantityOf, toDisplayedExit } from '@/futures/exits/displayedExits';
import { type Exit, isSetOrUnclear } from '@/futures/exits/exit';
import { exitText } from '@/futures/exits/exitText';
import { displayOf } from '@/market/pair/displayOf';
import { marginFormat } from '@/market/pair/marginFormat';
import { isRecord } from '@/network/values';
import { openQuantityOf } from './figures';
import type { OneClickOrder } from './OneClickOrder';

const isExit = (value: unknown): value is Exit => isRecord(value) && 'mode' in value;

/**
 * Returns the current value of a one-click position as a text, formatted as in the forms. Shown if another device has changed it while
 * the user had a form open. `value`: for a take-profit or stop-loss ("exit"), one or a list of them.
 */
export const currentValueText = (
  order: OneClickOrder,
  name: SeenName,
  value: unknown,
): string | undefined => {
  const { base, quote, symbolForUI, leverage, quote_amount } = order;
  const { quoteDisplay: coin } = displayOf(base, quote);
  const size = () => {
    const { baseDisplay } = displayOf(symbolForUI.base, symbolForUI.quote);
    return `${$num(displayedQuantityOf(order, openQuantityOf(order).abs().toFixed()))} ${baseDisplay}`;
  };
  const exits = () =>
    [value]
      .flat()
      .filter(isExit)
      .filter(isSetOrUnclear)
      .map((exit) =>
        exitText(toDisplayedExit(order, exit), {
          st: $st,
          num: $num,
          precision: symbolForUI.precision ?? 2,
          coin,
        }),
      )
      .join(', ') || $st('not_set');
  const figures: Partial<Record<SeenName, () => string>> = {
    size,
    margin: () => `${$num(quote_amount, { ...marginFormat(quote), rounding: 'ceil' })} ${coin}`,
    leverage: () => leverageText(leverage),
    takeProfit: exits,
    stopLoss: exits,
  };
  return figures[name]?.();
};

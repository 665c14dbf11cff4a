import { type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { GridForm } from '@/bot/grid/gridForm';
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showQuestion } from '@/component/alert/showQuestion';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Investments above these can move the price with the first purchase. The keys are coins of the investment. */
const largeInvestment: Partial<Record<string, number>> = { USDT: 50_000, BTC: 1, ETH: 10 };

/** Offers a limit for the opening price of a large investment. Emits the form with the user's choice, or false if cancelled. */
export const checkChangeSlippageControl = <
  Form extends Pick<GridForm, 'earnCoin' | 'invest' | 'useAllCoins' | 'openPriceLimit'>,
>(
  form: Form,
): Observable<Form | false> => {
  const threshold = largeInvestment[form.earnCoin];
  // With both coins, `invest` is the size of each order, and the request has no limit.
  const isLarge =
    threshold !== undefined && !form.useAllCoins && new SafeDecimal(form.invest).greaterThan(threshold);
  if (!isLarge || form.openPriceLimit) return of(form);
  const value = '5%';
  const question = {
    title: $st('trading_bot_advanced_slippage_title'),
    content: $st('grid_create_order_big_invest_change_slippage_tip', { value }),
  };
  const answers = [
    { name: $st('no_keep_no_control'), answer: form },
    {
      name: $st('yes_please_set_as', { value }),
      // `openPriceLimit` is a fraction. It is only sent if `useAllCoins` is false, not undefined.
      answer: { ...form, openPriceLimit: '0.05', useAllCoins: false },
    },
  ];
  return showQuestion<Form | false>(presentInDialog, alertWithChoices<Form | false>(question, answers), {
    answerIfClosed: false,
  });
};

import { firstValueFrom, type Observable } from 'rxjs';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { priceRangeComplianceCheck, type PriceWarning } from '@/bot/grid/compliance';
import type { GridForm } from '@/bot/grid/gridForm';
import { checkCreateOrderByRemote } from '@/bot/grid/gridQueries';
import { convertToGridProRequestParams } from '@/bot/grid/request';
import type { NewRange } from '@/bot/grid/runningGrid';
import { gridOf, rangeOf } from '@/bot/read/gridOf';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { isNearPrice } from '@/change/priceMoves';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { adjustmentOf } from './adjustmentOf';
import { type AdjustPlan, planAdjustment } from './adjustmentPlan';
import type { RunningGrid } from './rangeLosses';

// Changes the range of a running spot grid, for example after the price has left it. The grid keeps its coins. In a lower range, it
// may have to sell them for less than they cost.

interface Confirmations {
  /** Asks the user to confirm a price that is far from the market. */
  askPrice: (warning: PriceWarning) => Observable<boolean>;
  /** Shows the consequences. Emits the confirmed range, or false. */
  confirm: (plan: AdjustPlan) => Observable<NewRange | false>;
}

/**
 * Checks a new range, shows its consequences, and sends it after the user's confirmation. `formAtCurrentPrice` is called several
 * times: each result contains the price at that moment, and amounts that are calculated from it.
 */
export const adjustSpotGrid = defineBotChange({
  // If another device has changed one of these values since the user opened the form, nothing is sent.
  ifUnchanged: (bot) => ({
    ...rangeOf(bot),
    investment: [gridOf(bot)?.initBaseAmount, gridOf(bot)?.initQuoteAmount],
  }),
  run: (
    bot,
    formAtCurrentPrice: () => GridForm,
    runningGrid: RunningGrid,
    { askPrice, confirm }: Confirmations,
    onOutcome: OutcomeReporter<Data>,
  ) => {
    // The user confirms the amounts of this form, so all calculations use its price.
    const form = formAtCurrentPrice();
    const enteredRange: NewRange = { top: form.top, bottom: form.bottom, row: form.count };
    return changeBot(
      bot,
      'range',
      enteredRange,
      async (_enteredRange, { askUser, check, send }) => {
        // Each check runs now, and again right before the request, with the price at that moment. If it returns a warning, the user
        // decides whether to go on. If it returns `false`, the change stops.
        await check(() => {
          const warning = priceRangeComplianceCheck(formAtCurrentPrice(), bot.orderType);
          return warning && { about: warning.type, ask: () => askPrice(warning) };
        });
        // The server's response contains the minimum investment for the range, from which the plan calculates the missing amount.
        const rangeCheck = await firstValueFrom(
          checkCreateOrderByRemote(convertToGridProRequestParams(form), form.symbol, orNaN(form.fee)),
        );
        const plan = planAdjustment(form, runningGrid, toRecordOrEmpty(rangeCheck));
        await check(() => verifyLivePrices([form.symbol]));
        await check(() => isNearPrice(formAtCurrentPrice().currentPrice, form.currentPrice));
        const invest = new SafeDecimal(form.invest).plus(plan.missing).toFixed();
        const { top, bottom, row } = await askUser(confirm({ ...plan, form: { ...form, invest } }));
        const sendRange = adjustmentOf(bot, { top, bottom, row, quote_invest: plan.missing });
        // After a lost response, the bot's history is searched for a change with these values. The missing amount isn't one of them,
        // as it changes with the price.
        const searchedValues = { top, bottom, row };
        return send('adjust_params', searchedValues, { request: sendRange, canBeReplaced: true });
      },
      onOutcome,
    );
  },
});

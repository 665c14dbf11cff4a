import { firstValueFrom, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { arePricesLive } from '@/bot/arePricesLive';
import { changeBot, type Tell } from '@/bot/change/changeBot';
import { seenIn } from '@/bot/change/readBot';
import { refusedFor } from '@/bot/change/reasons';
import { priceRangeComplianceCheck, type PriceWarning } from '@/bot/grid/compliance';
import type { GridForm } from '@/bot/grid/gridForm';
import { checkCreateOrderByRemote } from '@/bot/grid/questions';
import { convertToGridProRequestParams } from '@/bot/grid/request';
import { heldInvestment, type NewRange, runningGridOf } from '@/bot/grid/runningGrid';
import { invalidForm } from '@/bot/invalidForm';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { reliesOn } from '@/change/basis';
import { isNearPrice } from '@/change/priceMoves';
import { type Data, dataOf, flagOf, textOf, toDecimalText } from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { adjustmentOf } from './adjustmentOf';
import { calcAdviseParamExist, type RunningGrid } from './rangeLosses';

// A running spot grid that the price has left gets another range. It keeps its coins.

export interface AdjustPlan {
  /** With all that the bot will trade with. */
  form: GridForm;
  /** What the bot lacks for the new range, in the quote coin; it is added from the account. */
  missing: string;
  /** A range that would not sell the bot's coins below what they have cost. */
  advised?: NewRange;
}

/** The price moves on until the request is there. */
const room = 1.05;

const rangeRefusalText = (reason: string) => $st(reason, undefined, refusedFor(reason));

/** What the servers say of the new range, compared with what the bot has. */
export const planAdjustment = (
  form: GridForm,
  running: RunningGrid,
  answer: Data,
): Omit<AdjustPlan, 'form'> => {
  const least = new SafeDecimal(toDecimalText(answer.min_quote_investment)).times(room);
  // What is missing can be added, once it is known.
  const isShort = answer.reason === 'INSUFFICIENT_INVEST' && !least.isNaN();
  if (!flagOf(answer.result ?? true) && !isShort)
    throw invalidForm(rangeRefusalText(textOf(answer.reason) ?? ''));
  const missing = least.minus(heldInvestment(running, form.currentPrice));
  const { top, count: row } = form;
  return {
    missing: missing.greaterThan(0)
      ? missing.toDecimalPlaces(form.symbol.precisionCost ?? 2, SafeDecimal.ROUND_CEIL).toFixed()
      : '0',
    advised:
      !missing.greaterThan(0) && calcAdviseParamExist(form, running)
        ? { top, bottom: new SafeDecimal(running.low).toFixed(), row }
        : undefined,
  };
};

interface Questions {
  /** A price far from the market may be a slip. */
  askPrice: (warning: PriceWarning) => Observable<boolean>;
  /** Tells what the change means, and gives the range that the user has said yes to. */
  confirm: (plan: AdjustPlan) => Observable<NewRange | false>;
}

/**
 * Checks a new range, shows its consequences, and sends it after the user's confirmation. `readForm` returns the form with the
 * current price: amounts are calculated from the price at the tap, which is compared with the current one before sending.
 */
export const adjustSpotGrid = (
  bot: ExchangeOrder,
  readForm: () => GridForm,
  running: RunningGrid,
  { askPrice, confirm }: Questions,
  tell: Tell<Data>,
) => {
  const pressed = readForm();
  return changeBot(
    bot,
    'range',
    { top: pressed.top, bottom: pressed.bottom, row: pressed.count },
    reliesOn(
      seenIn(bot, (latest) => {
        const { low, high, number } = runningGridOf(latest) ?? {};
        return { low, high, number };
      }),
    ),
    async (_range, { ask, check, send }) => {
      await check(() => {
        const warning = priceRangeComplianceCheck(readForm(), bot.orderType);
        return warning && { about: warning.type, ask: () => askPrice(warning) };
      });
      const request = convertToGridProRequestParams(pressed);
      const answer = await firstValueFrom(
        checkCreateOrderByRemote(request, pressed.symbol, orNaN(pressed.fee)),
      );
      const plan = planAdjustment(pressed, running, dataOf(answer));
      // The plan was calculated at this price.
      await check(() => arePricesLive([pressed.symbol]));
      await check(() => isNearPrice(readForm().currentPrice, pressed.currentPrice));
      const invest = new SafeDecimal(pressed.invest).plus(plan.missing).toFixed();
      const range = await ask(confirm({ ...plan, form: { ...pressed, invest } }));
      const { top, bottom, row } = range;
      const wanted = { top, bottom, row, quote_invest: plan.missing };
      // The missing amount changes with the price, so it doesn't identify the request.
      return send('adjust_params', { top, bottom, row }, { request: adjustmentOf(bot, wanted) });
    },
    tell,
  );
};

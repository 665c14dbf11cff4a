import { firstValueFrom, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { rejectedFor } from '@/bot/change/reasons';
import { priceRangeComplianceCheck, type PriceWarning } from '@/bot/grid/compliance';
import type { GridForm } from '@/bot/grid/gridForm';
import { checkCreateOrderByRemote } from '@/bot/grid/gridQueries';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import { convertToGridProRequestParams } from '@/bot/grid/request';
import { gridValueAt, type NewRange } from '@/bot/grid/runningGrid';
import { invalidFormError } from '@/bot/invalidFormError';
import { gridOf, rangeOf } from '@/bot/read/gridOf';
import { verifyLivePrices } from '@/bot/verifyLivePrices';
import { isNearPrice } from '@/change/priceMoves';
import {
  type Data,
  toBoolean,
  toDecimalText,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { adjustmentOf } from './adjustmentOf';
import { calcAdviseParamExist as shouldKeepLowerLimit, type RunningGrid } from './rangeLosses';

// Changes the range of a running spot grid, for example after the price has left it. The grid keeps its coins. In a lower range, it
// may have to sell them for less than they cost.

export interface AdjustPlan {
  /** Its investment includes the missing amount. */
  form: GridForm;
  /** Amount of the quote coin that is transferred from the account to meet the minimum. */
  missing: string;
  /** Alternative to the range that the user has entered: it keeps the current lower limit, so that less is lost. */
  advised?: NewRange;
}

/** Reserve for price changes until the request arrives. */
const priceReserve = 1.05;

/** Some reasons of the server are ids of texts. Others are quoted in a general text. */
const rangeRejectionText = (reason: string) => $st(reason, undefined, rejectedFor(reason));

/**
 * Evaluates the server's check of a new range. Throws if the server rejects it. If the investment is too low, returns the missing
 * amount, and otherwise a range that loses less, if there is one.
 */
export const planAdjustment = (
  form: GridForm,
  runningGrid: RunningGrid,
  response: Data,
): Omit<AdjustPlan, 'form'> => {
  const minInvestment = new SafeDecimal(toDecimalText(response.min_quote_investment)).times(priceReserve);
  // The server rejects a range with a `result` of false. Without a `result`, the range counts as accepted. An insufficient
  // investment can be topped up, if the server returned the minimum.
  const canBeToppedUp = response.reason === 'INSUFFICIENT_INVEST' && !minInvestment.isNaN();
  if (!toBoolean(response.result ?? true) && !canBeToppedUp)
    throw invalidFormError(rangeRejectionText(toOptionalText(response.reason) ?? ''));
  // NaN without the server's minimum, which counts as nothing missing.
  const missing = minInvestment.minus(gridValueAt(runningGrid, form.currentPrice));
  if (missing.greaterThan(0)) {
    const decimals = form.symbol.precisionCost ?? 2;
    return {
      missing: missing.toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL).toFixed(),
      advised: undefined,
    };
  }
  // The advised range has the upper limit and the count that the user has entered.
  const { top, count: row } = form;
  const bottom = new SafeDecimal(runningGrid.low).toFixed();
  // Undefined if the new range is entirely below the current one, and negative if fees exceed the profit in the smaller range.
  const [advisedProfit] = profitsPerGrid({ ...form, bottom }, form.fee ?? 0);
  const isProfitable = advisedProfit !== undefined && !advisedProfit.isNegative();
  const isAdvised = isProfitable && shouldKeepLowerLimit(form, runningGrid);
  return { missing: '0', advised: isAdvised ? { top, bottom, row } : undefined };
};

interface Confirmations {
  /** Asks the user to confirm a price that is far from the market. */
  askPrice: (warning: PriceWarning) => Observable<boolean>;
  /** Shows the consequences. Emits the confirmed range, or false. */
  confirm: (plan: AdjustPlan) => Observable<NewRange | false>;
}

/**
 * Checks a new range, shows its consequences, and sends it after the user's confirmation. `readForm` returns the form with the
 * current price: amounts are calculated from the price at the tap, which is compared with the current one before sending.
 */
export const adjustSpotGrid = defineBotChange({
  ifUnchanged: (bot) => ({
    ...rangeOf(bot),
    investment: [gridOf(bot)?.initBaseAmount, gridOf(bot)?.initQuoteAmount],
  }),
  run: (
    bot,
    readForm: () => GridForm,
    runningGrid: RunningGrid,
    { askPrice, confirm }: Confirmations,
    onOutcome: OutcomeReporter<Data>,
  ) => {
    const formAtTap = readForm();
    return changeBot(
      bot,
      'range',
      { top: formAtTap.top, bottom: formAtTap.bottom, row: formAtTap.count },
      async (_range, { askUser, check, send }) => {
        await check(() => {
          const warning = priceRangeComplianceCheck(readForm(), bot.orderType);
          return warning && { about: warning.type, ask: () => askPrice(warning) };
        });
        const request = convertToGridProRequestParams(formAtTap);
        const response = await firstValueFrom(
          checkCreateOrderByRemote(request, formAtTap.symbol, orNaN(formAtTap.fee)),
        );
        const plan = planAdjustment(formAtTap, runningGrid, toRecordOrEmpty(response));
        // The plan is based on the price at the tap, so the current one must still be close to it.
        await check(() => verifyLivePrices([formAtTap.symbol]));
        await check(() => isNearPrice(readForm().currentPrice, formAtTap.currentPrice));
        const invest = new SafeDecimal(formAtTap.invest).plus(plan.missing).toFixed();
        const range = await askUser(confirm({ ...plan, form: { ...formAtTap, invest } }));
        const { top, bottom, row } = range;
        const newParams = { top, bottom, row, quote_invest: plan.missing };
        // After a lost response, the request is searched for by its range only, as the missing amount changes with the price.
        // `isSetting`: if the grid has been changed again since, the user's next attempt is sent as a new request.
        return send(
          'adjust_params',
          { top, bottom, row },
          { request: adjustmentOf(bot, newParams), isSetting: true },
        );
      },
      onOutcome,
    );
  },
});

import { $st } from '@/base/texts/translate';
import { rejectedFor } from '@/bot/change/reasons';
import type { GridForm } from '@/bot/grid/gridForm';
import { GridTradingCalcProfitPerGrid as profitsPerGrid } from '@/bot/grid/profitPerGrid';
import { gridValueAt, type NewRange } from '@/bot/grid/runningGrid';
import { invalidFormError } from '@/bot/invalidFormError';
import { type Data, toBoolean, toDecimalText, toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { calcAdviseParamExist as shouldKeepLowerLimit, type RunningGrid } from './rangeLosses';

// When the user enters a new range for a running spot grid, the server checks it. This evaluates the response, for the sheet in which
// the user then confirms the range.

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

const advisedRangeOf = (form: GridForm, runningGrid: RunningGrid): NewRange | undefined => {
  const bottom = new SafeDecimal(runningGrid.low).toFixed();
  // Undefined if the new range is entirely below the current one, and negative if fees exceed the profit in the smaller range.
  const [advisedProfit] = profitsPerGrid({ ...form, bottom }, form.fee ?? 0);
  const isProfitable = advisedProfit !== undefined && !advisedProfit.isNegative();
  if (!isProfitable || !shouldKeepLowerLimit(form, runningGrid)) return undefined;
  return { top: form.top, bottom, row: form.count };
};

/**
 * Evaluates the server's check of a new range. Throws if the server rejects it. If the investment is too low, returns the missing
 * amount, and otherwise a range that loses less, if there is one.
 */
export const planAdjustment = (
  form: GridForm,
  runningGrid: RunningGrid,
  response: Data,
): Omit<AdjustPlan, 'form'> => {
  // `NaN` if the server omits it.
  const minInvestment = new SafeDecimal(toDecimalText(response.min_quote_investment)).times(priceReserve);
  // Without a `result`, the range counts as accepted.
  const isAccepted = toBoolean(response.result ?? true);
  const canBeToppedUp = response.reason === 'INSUFFICIENT_INVEST' && !minInvestment.isNaN();
  if (!isAccepted && !canBeToppedUp)
    throw invalidFormError(rangeRejectionText(toOptionalText(response.reason) ?? ''));
  const missing = minInvestment.isNaN()
    ? new SafeDecimal(0)
    : minInvestment.minus(gridValueAt(runningGrid, form.currentPrice));
  if (missing.greaterThan(0)) {
    const decimals = form.symbol.precisionCost ?? 2;
    return {
      missing: missing.toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL).toFixed(),
      advised: undefined,
    };
  }
  return { missing: '0', advised: advisedRangeOf(form, runningGrid) };
};

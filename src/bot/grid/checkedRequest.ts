import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { countProblem } from './count';
import { type GridForm, startPriceOf } from './gridForm';
import { checkNoTrendTpslForRunningOrder as neutralStopsProblem } from './neutralStopChecks';
import { checkPriceErrorV2 as rangeProblemOf } from './priceRangeChecks';
import { convertToGridProRequestParams, type GridRequest } from './request';
import { checkTakeProfitAndStopLost as stopsProblem } from './stopPriceChecks';

const problemOf = (form: GridForm): string | undefined => {
  const { top, bottom, count, trend, symbol, earnCoin, invest } = form;
  const currentPrice = startPriceOf(form);
  if (!isPositive(top) || !isPositive(bottom)) return $st('grid_error_range');
  const rangeProblem = rangeProblemOf({ top, bottom, curPrice: currentPrice, trend });
  if (rangeProblem) return rangeProblem;
  // The fee is required to check that the grid can be profitable. It is empty while loading. If a form has no `fee`, 0 is used.
  if (form.fee === '') return $st('grid_error_no_fee');
  const spacing = { ...form, fee: form.fee ?? 0, precision: symbol.precision };
  const levelsProblem = countProblem(count, spacing, form.maxLines);
  if (levelsProblem) return levelsProblem;
  if (!isPositive(currentPrice)) return $st('grid_error_no_price');
  if (!isPositive(invest)) return $st('grid_error_invest');
  // `earnCoin` is the coin of the investment.
  const available = earnCoin === symbol.base ? form.baseAvailable : form.quoteAvailable;
  // For grids that use both coins, `useRequiredBalance` compares the balances.
  if (!form.useAllCoins && available !== undefined && new SafeDecimal(invest).greaterThan(available))
    return $st('trade_error_balance_not_enough');
  // Neutral grids have a stop-loss on each side of the range.
  if (trend === GridFuturesTrend.no_trend)
    return neutralStopsProblem({
      ...form,
      takeProfit: form.takeProfitPrice,
      stopLost: form.stopLostPrice,
      stopLostHigh: form.stopLostHighPrice,
      currentPrice,
    });
  return stopsProblem({
    trend,
    currentPrice,
    isTriggerPrice: isPositive(form.triggerPrice),
    bottom,
    top,
    takeProfit: form.takeProfitPrice,
    takeProfitType: form.tpStopType,
    stopLoss: form.stopLostPrice,
    stopLossType: form.slStopType,
  });
};

/** Builds the request of a valid form. Throws the first error otherwise. */
export const checkCommonParamsByLocal = (form: GridForm): GridRequest => {
  const problem = problemOf(form);
  if (problem) throw invalidFormError(problem);
  return convertToGridProRequestParams(form);
};

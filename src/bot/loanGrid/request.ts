import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { checkCommonParamsByLocal as buildValidRequest } from '@/bot/grid/checkedRequest';
import { startPriceOf } from '@/bot/grid/gridForm';
import { invalidFormError } from '@/bot/invalidFormError';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { lateStopProblem } from './lateStop';
import { type LoanGridForm, loanGridLiquidationPrice } from './loanGridForm';

/** Builds the request for a new spot grid with borrowed funds. Throws the first error of the form. */
export const getCreateOrderRequest = (form: LoanGridForm) => {
  const common = buildValidRequest(form);
  const { symbol, trend, top, bottom, invest } = form;
  const price = new SafeDecimal(startPriceOf(form));
  // Long grids can start below their range, and short ones above it.
  const isOutside =
    (trend === GridFuturesTrend.long && price.greaterThanOrEqualTo(top)) ||
    (trend === GridFuturesTrend.short && price.lessThanOrEqualTo(bottom));
  if (isOutside)
    throw invalidFormError(
      $st(
        Number(form.triggerPrice)
          ? 'grid_error_triggle_price_not_in_range'
          : 'grid_error_current_price_not_in_range',
      ),
    );
  // A stop-loss is useless if the grid is liquidated before the price reaches it.
  const lateStop = lateStopProblem(form.stopLostPrice ?? '', trend, loanGridLiquidationPrice(form));
  if (lateStop) throw invalidFormError(lateStop);
  const isBase = form.earnCoin === symbol.base;
  const invested = NumberCommonUtils.formatterDecimalToStr(invest, isBase ? symbol.amount : symbol.precision);
  return {
    ...common,
    leverage: new SafeDecimal(form.leverageRate).toFixed(),
    base_total_investment: isBase ? invested : '0',
    quote_total_investment: isBase ? '0' : invested,
  };
};

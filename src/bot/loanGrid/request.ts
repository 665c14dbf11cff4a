import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { formTermsOf } from '@/bot/create/formTerms';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { checkCommonParamsByLocal as buildValidRequest } from '@/bot/grid/checkedRequest';
import { type GridForm, startPriceOf } from '@/bot/grid/gridForm';
import { getPerGridValume as orderSizeOf } from '@/bot/grid/volume';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { hour } from '@/network/clock/spans';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { lateStopProblem } from './lateStop';
import { type LeverageConfig, queryLeverageSupportedConfig } from './leverages';
import { calculateLiquidationPrice } from './liquidationPrice';

// Creates spot grid bots that trade with borrowed funds. A leverage grid trades with the user's own funds and the loan, a loan grid
// only with the loan: the user's funds are its collateral.

const leverageConfig = (market: string): ServerQuery<LeverageConfig> => ({
  key: ['botLeverages', market],
  queryFn: () => queryLeverageSupportedConfig(market),
  staleTime: hour,
});

/** Available leverages of a pair. `rates` is undefined while loading, and empty for a pair without loans. */
export const useLeverageRates = (base: string, quote: string, market: string = ExchangeID.VIZEDIR2) => {
  const { data, isError, refetch } = useQuery(leverageConfig(market));
  const rates: readonly number[] | undefined = data && (data[`${base}_${quote}`]?.leverage_ratios ?? []);
  return { rates, isError, refetch };
};

/** Ratio of the debt to the bot's value at which the server liquidates the bot. Undefined while loading. */
export const useLiquidationBar = (
  base: string,
  quote: string,
  market: string = ExchangeID.VIZEDIR2,
): Numeric | undefined => useQuery(leverageConfig(market)).data?.[`${base}_${quote}`]?.liquidation_bar;

/** `invest` contains only the user's own funds, in `earnCoin`. */
export interface LoanGridForm extends GridForm {
  /** Multiple of the user's funds: the loan for a loan grid, the total for a leverage grid. */
  leverageRate: Numeric;
  /** See `useLiquidationBar`. */
  liquidationBar?: Numeric;
}

/** Expected liquidation price. */
export const loanGridLiquidationPrice = (form: LoanGridForm): LiquidationPrice => {
  const { symbol, earnCoin, trend, invest, liquidationBar } = form;
  const price = new SafeDecimal(startPriceOf(form));
  if (!isPositive(price) || !isPositive(form.leverageRate)) return 'unknown';
  const isBase = earnCoin === symbol.base;
  // In the quote coin, like the next two values.
  const ownFunds = new SafeDecimal(invest).times(isBase ? price : 1);
  const tradedFunds = ownFunds.times(form.leverageRate);
  const isLoan = formTermsOf(form.botType).borrows === 'loan';
  const debt = isLoan ? tradedFunds : tradedFunds.minus(ownFunds);
  return calculateLiquidationPrice(form, {
    price,
    perVolume: orderSizeOf(form, { base: 0, quote: tradedFunds, price }),
    // Long grids borrow the quote coin, short ones the base coin.
    borrowed: trend === GridFuturesTrend.long ? debt : debt.div(price),
    trend,
    liquidationBar,
    baseMargin: isLoan && isBase ? invest : 0,
    quoteMargin: isLoan && !isBase ? invest : 0,
  });
};

/** Builds the request for a new loan or leverage grid. Throws the first error of the form. */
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

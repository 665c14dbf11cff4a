import { map } from 'rxjs';
import { queryGridMinAddPosition } from '@/bot/create/checks/botLimits';
import { checkGridOrderCanCreate as queryGridCheck } from '@/bot/create/checks/gridChecks';
import { getPrecisionCost } from '@/bot/orderSize/moneyDecimals';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { debounceQuery } from '@/network/query/debounceQuery';
import type { GridForm } from './gridForm';
import { convertToGridProRequestParams, type GridRequest } from './request';

// A grid is a bot that buys and sells at fixed price levels. Before a grid is created or changed, the server checks the request
// (`checkCreateOrderByRemote`), and calculates the minimum investment for a new grid (`checkMinInvest`) or a running one
// (`gridMinAddPosition`).

/** Factor for the minimum investment of new grids: a reserve, as the minimum can rise with the price until the request arrives. */
export const gridPriceReserve = 1.05;

const roundUp = (value: unknown, decimals: number, factor = 1): string | undefined =>
  typeof value === 'string' || typeof value === 'number'
    ? new SafeDecimal(value).times(factor).toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL).toFixed()
    : undefined;

const quoteDecimals = ({ quote, precisionCost }: ExchangeSymbol) => getPrecisionCost(quote, precisionCost);

/** A grid for which the server calculates the minimum investment. */
export interface GridCheckForm extends Omit<GridForm, 'invest'> {
  /** For grids with borrowed funds. */
  leverageRate?: Numeric;
}

/** Request for the server's minimum amounts. It contains no investment, as these don't depend on one. */
const checkRequestOf = (form: GridCheckForm, feeRate: Numeric, market: string) => ({
  ...convertToGridProRequestParams({ ...form, invest: '' }),
  hm_order_type: form.botType,
  symbol: form.symbol,
  market,
  leverage: String(form.leverageRate ?? 1),
  base_total_investment: '',
  quote_total_investment: '',
  loss_stop: '',
  profit_stop: '',
  fee_rate: feeRate,
});

/** Minimum investment for a new grid, in `earnCoin`: the coin that the user invests. Undefined if the server has no minimum. */
export const checkMinInvest = (
  form: GridCheckForm,
  feeRate: Numeric,
  market: string = ExchangeID.VIZEDIR2,
): ServerQuery<string | undefined> => {
  const { botType, symbol, earnCoin, trend, top, bottom, count, gridType, triggerPrice } = form;
  return {
    // Without the current price, which would cause a request for each change.
    key: [
      'gridMinInvest',
      market,
      botType,
      symbol.symbol,
      earnCoin,
      trend,
      top,
      bottom,
      count,
      gridType,
      triggerPrice,
      form.leverageRate,
      feeRate,
    ],
    queryFn: debounceQuery(() =>
      queryGridCheck(checkRequestOf(form, feeRate, market)).pipe(
        map(({ min_base_investment, min_quote_investment }) =>
          earnCoin === symbol.base
            ? roundUp(min_base_investment, symbol.amount, gridPriceReserve)
            : roundUp(min_quote_investment, quoteDecimals(symbol), gridPriceReserve),
        ),
      ),
    ),
  };
};

/** Lets the server check a complete request before it is sent. Returns `result`, and `reason` for a rejection. */
export const checkCreateOrderByRemote = (
  request: GridRequest,
  symbol: ExchangeSymbol,
  feeRate: Numeric,
  market: string = ExchangeID.VIZEDIR2,
) => queryGridCheck({ ...request, hm_order_type: request.type, symbol, market, fee_rate: feeRate });

/**
 * Initial investment, stops and trigger price of a running grid. The server requires them to calculate the minimum for an
 * additional investment.
 */
type InitialTerms = Record<
  | 'base_total_investment'
  | 'quote_total_investment'
  | 'loss_stop'
  | 'profit_stop'
  | 'condition'
  | 'condition_direction',
  string
>;

/**
 * Minimum amount that can be added to a running spot grid, in the quote coin. Undefined if the server has no minimum. Unlike the
 * minimum for new grids, it doesn't include `gridPriceReserve`.
 */
export const gridMinAddPosition = (
  id: string,
  form: GridCheckForm,
  initialTerms: InitialTerms,
  feeRate: Numeric,
  market: string = ExchangeID.VIZEDIR2,
): ServerQuery<string | undefined> => ({
  // All other values are those of the running grid.
  key: ['gridMinAddPosition', id, feeRate],
  queryFn: () =>
    // Unlike the check of new grids, this request has an empty leverage, not 1.
    queryGridMinAddPosition(
      { ...checkRequestOf(form, feeRate, market), ...initialTerms, leverage: '' },
      form.botType,
    ).pipe(map(({ min_investment }) => roundUp(min_investment, quoteDecimals(form.symbol)))),
});

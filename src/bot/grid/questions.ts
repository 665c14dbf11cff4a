import { map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { queryGridMinAddPosition } from '@/bot/create/checks/botQuestions';
import { checkGridOrderCanCreate } from '@/bot/create/checks/gridChecks';
import { queryExchangeFeeRate, queryVelkorFeeRate } from '@/bot/create/checks/marketQueries';
import { getPrecisionCost } from '@/bot/orderSize/limits';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { minute } from '@/network/clock/spans';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { whileTyped } from '@/network/query/whileTyped';
import type { GridForm } from './gridForm';
import { convertToGridProRequestParams, type GridRequest } from './request';

// What a form asks the servers while it is filled in. `useQuery` drops the questions that nobody waits for any more.

/** What the market takes of each order: the bots' orders wait in the book, so they pay the maker's part. */
export const queryFeeRate = (
  { base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>,
  side: 'maker' | 'taker' = 'maker',
  market: string = ExchangeID.VIZEDIR2,
): Question<string> => ({
  key: ['botFeeRate', market, base, quote, side],
  ask: () =>
    market.toLowerCase() === ExchangeID.VIZEDIR2
      ? queryVelkorFeeRate(base, quote).pipe(
          map(({ makerFeeRate, takerFeeRate }) => (side === 'maker' ? makerFeeRate : takerFeeRate)),
        )
      : queryExchangeFeeRate(market, `${base}/${quote}`).pipe(map((rate) => new SafeDecimal(rate).toFixed())),
  freshFor: minute,
});

const untilKnown = (fee?: string) => (fee ? undefined : 10_000);

/**
 * The same for a form; empty while it isn't known. Without it no bot starts: it is asked for until it is. Guests have no rate
 * of their own.
 */
export const useFeeRate = (
  symbol: Pick<ExchangeSymbol, 'base' | 'quote'>,
  side?: 'maker' | 'taker',
): string => {
  const enabled = useAccountInfoUserId() !== undefined;
  return useQuery({ ...queryFeeRate(symbol, side), enabled, pollEvery: untilKnown }).data ?? '';
};

/** A little above the server's, for the price moves on until the request is there. */
export const gridRoom = 1.05;

const upTo = (value: unknown, decimals: number, factor = 1): string | undefined =>
  typeof value === 'string' || typeof value === 'number'
    ? new SafeDecimal(value).times(factor).toDecimalPlaces(decimals, SafeDecimal.ROUND_CEIL).toFixed()
    : undefined;

const quoteDecimals = ({ quote, precisionCost }: ExchangeSymbol) => getPrecisionCost(quote, precisionCost);

export interface Asking extends Omit<GridForm, 'invest'> {
  /** Of grids that trade with borrowed money. */
  leverageRate?: Numeric;
}

const verification = (form: Asking, feeRate: Numeric, market: string) => ({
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

/** The least that a grid can be started with, in the coin that is invested; nothing when the server names none. */
export const checkMinInvest = (
  form: Asking,
  feeRate: Numeric,
  market: string = ExchangeID.VIZEDIR2,
): Question<string | undefined> => {
  const { botType, symbol, earnCoin, trend, top, bottom, count, gridType, triggerPrice } = form;
  return {
    // Not the price: a new one would ask at each tick.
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
    ask: whileTyped(() =>
      checkGridOrderCanCreate(verification(form, feeRate, market)).pipe(
        map(({ min_base_investment, min_quote_investment }) =>
          earnCoin === symbol.base
            ? upTo(min_base_investment, symbol.amount, gridRoom)
            : upTo(min_quote_investment, quoteDecimals(symbol), gridRoom),
        ),
      ),
    ),
  };
};

/** What the server says of a finished request: `result`, and the `reason` where it would refuse it. */
export const checkCreateOrderByRemote = (
  request: GridRequest,
  symbol: ExchangeSymbol,
  feeRate: Numeric,
  market: string = ExchangeID.VIZEDIR2,
) => checkGridOrderCanCreate({ ...request, hm_order_type: request.type, symbol, market, fee_rate: feeRate });

/** With what a running grid was started, and what it begins and ends by. */
type Begun = Record<
  | 'base_total_investment'
  | 'quote_total_investment'
  | 'loss_stop'
  | 'profit_stop'
  | 'condition'
  | 'condition_direction',
  string
>;

/** The least that can be added to a running grid: the servers' own limit. */
export const gridMinAddPosition = (
  id: string,
  form: Asking,
  begun: Begun,
  feeRate: Numeric,
  market: string = ExchangeID.VIZEDIR2,
): Question<string | undefined> => ({
  key: ['gridMinAddPosition', id, feeRate],
  ask: () =>
    queryGridMinAddPosition(
      { ...verification(form, feeRate, market), ...begun, leverage: '' },
      form.botType,
    ).pipe(map(({ min_investment }) => upTo(min_investment, quoteDecimals(form.symbol)))),
});

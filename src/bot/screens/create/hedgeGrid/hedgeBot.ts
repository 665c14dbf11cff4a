import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { NewBot } from '@/bot/create/NewBot';
import type { LiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import { hedgeStopDelays } from '@/bot/futuresGrid/hedge/stopDelays';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { stopsProblem } from '@/bot/screens/create/futuresGrid/FuturesStops';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { type Hedge, hedgeRequest, legDedupeKeyOf, legsOf, totalInvestmentOf } from './hedgeRequest';
import { hedgeSummary } from './hedgeSummary';

/**
 * The take-profit and stop-loss of a hedge are entered and validated by the code for single grids. That requires a trend, which a
 * hedge doesn't have. Any value except "neutral" will do, as only neutral grids have other kinds of stops.
 */
export const placeholderTrend = GridFuturesTrend.long;

/** Data to validate the take-profit and the stop-loss of a new hedge against. */
export const hedgeStopSubject = (price?: string, liquidation?: LiquidationPrices) => ({
  // A hedge can profit from both directions, so its stops can be on either side of the price.
  isEitherSide: true,
  delays: hedgeStopDelays,
  liquidation,
  currentPrice: price ?? '0',
  trend: placeholderTrend,
  // Required, but only used for neutral grids.
  top: '',
  bottom: '',
  trades: 0,
});

/** Returns an error text if the total investment of the grids exceeds the exchange's limit. Extra margin doesn't count. */
export const totalLimitProblem = (
  hedge: Hedge,
  symbol: ExchangeSymbol,
  maxInvestment?: Numeric,
): string | undefined => {
  if (!isPositive(maxInvestment)) return undefined;
  const total = totalInvestmentOf({ ...hedge, extraMargin: '' });
  if (!total.greaterThan(maxInvestment)) return undefined;
  const hasBothGrids = legsOf(hedge).length > 1;
  return $st(hasBothGrids ? 'hedge_grid_too_much' : 'running_amount_most', {
    amount: $num(maxInvestment, {
      precision: investmentDecimals(symbol),
      coin: symbol.quoteDisplay,
      rounding: 'floor',
    }),
  });
};

/** Limit and estimates as displayed in the form. */
interface Estimates {
  /** Fee rate as a fraction. */
  fee?: string;
  /** Limit for the investment of both grids. */
  maxInvestment?: Numeric;
  /** Warning about the liquidation; empty if there is none. */
  warning: string;
  /** Displayed text of the liquidation prices. */
  liquidation?: string;
  /** The same prices as values. A stop-loss must be reached before them. */
  liquidationPrices?: LiquidationPrices;
}

interface BotContext {
  kind: Pick<BotKind, 'type'>;
  symbol: ExchangeSymbol;
  /** Available balance. Undefined while loading. */
  available?: string;
  estimates: Estimates;
  /** Source of the settings, if they were copied. */
  copied?: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  /** Custom name of the bot. */
  name?: string;
}

/**
 * Creation of a hedge bot, with its checks, request and summary. Only the price is read anew before each check: balance and
 * estimates stay those of the tap.
 */
export const hedgeBot = (
  hedge: Hedge,
  { kind, symbol, available, estimates, copied, name }: BotContext,
): NewBot<Hedge, { price?: string }> => {
  const { fee, maxInvestment, warning, liquidation, liquidationPrices } = estimates;
  return {
    // `build` and `summary` get this hedge back, together with the current price from `now`.
    typed: hedge,
    // The user's own choices, by which a retry after a lost response is recognised.
    dedupeKey: {
      ...hedge,
      ...Object.fromEntries(legsOf(hedge).map(({ side, leg }) => [side, legDedupeKeyOf(leg)])),
    },
    now: () => ({ price: latestPrice(symbol) }),
    build: ({ price, ...typedHedge }) => {
      const legs = legsOf(typedHedge);
      if (!legs.length) throw invalidFormError($st('hedge_grid_check_error_no_grid'));
      if (!isPositive(price)) throw invalidFormError($st('grid_error_no_price'));
      const rangeError = legs
        .map(({ leg }) => shapeProblem(leg, { symbol, price, fee, isSubmitted: true }))
        .find(Boolean);
      const lacksInvestment = legs.some(({ leg }) => !isPositive(leg.invest));
      const exceedsBalance = available !== undefined && totalInvestmentOf(typedHedge).greaterThan(available);
      const problem =
        rangeError ??
        (lacksInvestment ? $st('grid_error_invest') : undefined) ??
        (exceedsBalance ? $st('trade_error_balance_not_enough') : undefined) ??
        totalLimitProblem(typedHedge, symbol, maxInvestment) ??
        stopsProblem(typedHedge, hedgeStopSubject(price, liquidationPrices));
      if (problem !== undefined) throw invalidFormError(problem);
      return {
        gridProParam: {
          ...hedgeRequest(kind.type, typedHedge, symbol),
          ...omitEmptyFields({ customize_name: name }),
        },
        ...copied,
      };
    },
    summary: (request, { price, ...typedHedge }) => {
      const { rows, ...summary } = hedgeSummary(request, symbol, {
        liquidation,
        liquidationPrices,
        warning,
        fee,
      });
      const value = $num(totalInvestmentOf(typedHedge), {
        precision: investmentDecimals(symbol),
        coin: symbol.quoteDisplay,
      });
      return {
        ...summary,
        // Messages about the new bot contain the value of the row about "invested".
        rows: [{ about: 'invested', title: $st('hedge_grid_whole'), value }, ...rows],
        startPrice: price,
      };
    },
  };
};

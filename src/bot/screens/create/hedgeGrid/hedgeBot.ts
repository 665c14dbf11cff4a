import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { NewBot } from '@/bot/create/startBot';
import type { LiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import { hedgeStopDelays } from '@/bot/futuresGrid/hedge/stopDelays';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { stopsProblem } from '@/bot/screens/create/futuresGrid/FuturesStops';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { type Hedge, hedgeRequest, legDedupeKeyOf, legsOf, totalInvestmentOf } from './hedgeRequest';
import { hedgeSummary } from './hedgeSummary';

/**
 * State of a hedge bot to validate its stops against: the prices at which the user wants it to end. The bot runs a long and a short
 * futures grid.
 */
export const hedgeStopSubject = (price?: string, liquidation?: LiquidationPrices) => ({
  // A hedge can profit from both directions, so its stops can be on either side of the price.
  isEitherSide: true,
  // A hedge has no trend. This value is required, but ignored because of `isEitherSide`. Only "neutral" would have an effect.
  trend: GridFuturesTrend.long,
  delays: hedgeStopDelays,
  liquidation,
  // Only the stops of neutral grids are compared with the range.
  top: '',
  bottom: '',
  currentPrice: price ?? '0',
  // Only neutral grids have stops after a number of trades.
  trades: 0,
});

/** Returns an error text if the total investment of the grids exceeds the exchange's limit. Extra margin doesn't count. */
export const totalLimitProblem = (
  hedge: Hedge,
  symbol: ExchangeSymbol,
  maxInvestment?: Numeric,
): string | undefined =>
  isPositive(maxInvestment) && totalInvestmentOf({ ...hedge, extraMargin: '' }).greaterThan(maxInvestment)
    ? $st(legsOf(hedge).length > 1 ? 'hedge_grid_too_much' : 'running_amount_most', {
        amount: $num(maxInvestment, {
          precision: moneyDecimals(symbol),
          coin: symbol.quoteDisplay,
          rounding: 'floor',
        }),
      })
    : undefined;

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

/** Values that `now` adds to those of the form before each check. */
interface CurrentValues extends Omit<Estimates, 'maxInvestment'> {
  price?: string;
  available?: string;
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

/** Creation of a hedge bot, with its checks, request and summary. */
export const hedgeBot = (
  hedge: Hedge,
  { kind, symbol, available: balance, estimates, copied, name }: BotContext,
): NewBot<Hedge, CurrentValues> => {
  const { maxInvestment, ...currentEstimates } = estimates;
  return {
    typed: hedge,
    // The user's own choices, by which a retry after a lost response is recognised.
    dedupeKey: {
      ...hedge,
      ...Object.fromEntries(legsOf(hedge).map(({ side, leg }) => [side, legDedupeKeyOf(leg)])),
    },
    // Called before each check. `build` and `summary` get these values together with those of the form, as `selectedHedge`.
    now: () => ({ price: latestPrice(symbol), available: balance, ...currentEstimates }),
    build: (selectedHedge) => {
      const { price, available, fee } = selectedHedge;
      const legs = legsOf(selectedHedge);
      if (!legs.length) throw invalidFormError($st('hedge_grid_check_error_no_grid'));
      if (!isPositive(price)) throw invalidFormError($st('grid_error_no_price'));
      const rangeError = legs
        .map(({ leg }) => shapeProblem(leg, { symbol, price, fee, isSubmitted: true }))
        .find(Boolean);
      const lacksInvestment = legs.some(({ leg }) => !isPositive(leg.invest));
      const exceedsBalance =
        available !== undefined && totalInvestmentOf(selectedHedge).greaterThan(available);
      const problem =
        rangeError ??
        (lacksInvestment ? $st('grid_error_invest') : undefined) ??
        (exceedsBalance ? $st('trade_error_balance_not_enough') : undefined) ??
        totalLimitProblem(selectedHedge, symbol, maxInvestment) ??
        stopsProblem(selectedHedge, hedgeStopSubject(price, selectedHedge.liquidationPrices));
      if (problem !== undefined) throw invalidFormError(problem);
      return {
        gridProParam: {
          ...hedgeRequest(kind.type, selectedHedge, symbol),
          ...omitEmptyFields({ customize_name: name }),
        },
        ...copied,
      };
    },
    summary: (request, selectedHedge) => {
      const { rows, ...summary } = hedgeSummary(request, symbol, {
        liquidation: selectedHedge.liquidation,
        liquidationPrices: selectedHedge.liquidationPrices,
        warning: selectedHedge.warning,
        fee: selectedHedge.fee,
      });
      const value = $num(totalInvestmentOf(selectedHedge), {
        precision: moneyDecimals(symbol),
        coin: symbol.quoteDisplay,
      });
      return {
        ...summary,
        // Messages about the new bot contain the value of the row about "invested".
        rows: [{ about: 'invested', title: $st('hedge_grid_whole'), value }, ...rows],
        startsAt: selectedHedge.price,
      };
    },
  };
};

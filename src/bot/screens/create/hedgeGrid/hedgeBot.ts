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
import { latestPrice } from '@/bot/latestPrice';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { shapeProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import { stopsProblem } from '@/bot/screens/create/futuresGrid/FuturesStops';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { type Hedge, hedgeRequest, legDedupeKeyOf, legsOf, totalInvestmentOf } from './hedgeRequest';
import { hedgeSummary } from './hedgeSummary';

/** Data to validate the stops of a hedge against. */
export const subjectAt = (price?: string, liquidation?: LiquidationPrices) => ({
  trend: GridFuturesTrend.long,
  // A hedge can profit from both directions, so that its stops can be on either side of the price.
  isEitherSide: true,
  delays: hedgeStopDelays,
  liquidation,
  top: '',
  bottom: '',
  currentPrice: price ?? '0',
  trades: 0,
});

/** Returns an error text if both grids exceed their total limit. */
export const totalLimitProblem = (hedge: Hedge, symbol: ExchangeSymbol, most?: Numeric): string | undefined =>
  isPositive(most) && totalInvestmentOf({ ...hedge, extraMargin: '' }).greaterThan(most)
    ? $st('hedge_grid_too_much', {
        amount: $num(most, {
          precision: moneyDecimals(symbol),
          coin: symbol.quoteDisplay,
          rounding: 'floor',
        }),
      })
    : undefined;

interface Terms {
  fee?: string;
  most?: Numeric;
  warning: string;
  liquidation?: string;
  liquidationPrices?: LiquidationPrices;
}

interface Now extends Omit<Terms, 'most'> {
  price?: string;
  available?: string;
}

interface Start {
  kind: Pick<BotKind, 'type'>;
  symbol: ExchangeSymbol;
  /** Available balance. Undefined while loading. */
  available?: string;
  terms: Terms;
  /** Source of the settings, if they were copied. */
  copied?: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  /** Custom name of the bot. */
  name?: string;
}

/** Creation of a hedge bot, with its checks, request and summary. */
export const hedgeBot = (
  hedge: Hedge,
  { kind, symbol, available: owned, terms, copied, name }: Start,
): NewBot<Hedge, Now> => {
  const { most, ...estimates } = terms;
  return {
    typed: hedge,
    dedupeKey: {
      ...hedge,
      ...Object.fromEntries(legsOf(hedge).map(({ side, leg }) => [side, legDedupeKeyOf(leg)])),
    },
    now: () => ({ price: latestPrice(symbol), available: owned, ...estimates }),
    build: (chosen) => {
      const { price, available, fee } = chosen;
      const legs = legsOf(chosen);
      if (!legs.length) throw invalidFormError($st('hedge_grid_check_error_no_grid'));
      if (!isPositive(price)) throw invalidFormError($st('grid_error_no_price'));
      const rangeError = legs
        .map(({ leg }) => shapeProblem(leg, { symbol, price, fee, isPressed: true }))
        .find(Boolean);
      const isUnpaid = legs.some(({ leg }) => !isPositive(leg.invest));
      const isTooMuch = available !== undefined && totalInvestmentOf(chosen).greaterThan(available);
      const problem =
        rangeError ??
        (isUnpaid ? $st('grid_error_invest') : undefined) ??
        (isTooMuch ? $st('trade_error_balance_not_enough') : undefined) ??
        totalLimitProblem(chosen, symbol, most) ??
        stopsProblem(chosen, subjectAt(price, chosen.liquidationPrices));
      if (problem !== undefined) throw invalidFormError(problem);
      return {
        gridProParam: {
          ...hedgeRequest(kind.type, chosen, symbol),
          ...omitEmptyFields({ customize_name: name }),
        },
        ...copied,
      };
    },
    summary: (request, chosen) => {
      const { rows, ...summary } = hedgeSummary(request, symbol, {
        liquidation: chosen.liquidation,
        liquidationPrices: chosen.liquidationPrices,
        warning: chosen.warning,
        fee: chosen.fee,
      });
      const value = $num(totalInvestmentOf(chosen), {
        precision: moneyDecimals(symbol),
        coin: symbol.quoteDisplay,
      });
      return {
        ...summary,
        rows: [{ about: 'invested', title: $st('hedge_grid_whole'), value }, ...rows],
        startsAt: chosen.price,
      };
    },
  };
};

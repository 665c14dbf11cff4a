import { defer, map, type Observable, throwError } from 'rxjs';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { askFutures } from '../account/requests';
import { tradeError } from '../order/tradeErrors';

/** The larger a position, the less leverage it gets and the more must be left of its margin. */
export interface LeverageTier {
  /** The highest one that a position of this size may have. */
  leverage: number;
  /** The largest value of a position in this tier, in the quote coin. */
  maxNotional: string;
  /** The part of the value that must be left before the exchange closes the position. */
  maintRate: string;
  /** Taken off again, so that nothing jumps where two tiers meet. */
  deduction: string;
}

export interface LeverageTiers {
  maxLeverage: number;
  /** From the lowest leverage, and so the largest positions, to the highest. */
  rows: readonly LeverageTier[];
}

/** What is assumed of a pair until its tiers are known; no order is made before. */
export const DefaultMaxLeverage = 10;

/** They hardly ever change. */
const lifetime = 3_600_000;

const toTier = (row: Data): LeverageTier => ({
  leverage: numberOf(row.max_leverage),
  maxNotional: textOf(row.notional_limit) ?? '0',
  maintRate: textOf(row.maint_margin_ratio) ?? '0',
  deduction: textOf(row.quick_deduction) ?? '0',
});

/** Several sizes may share a leverage. */
const bySize = (a: LeverageTier, b: LeverageTier): number =>
  a.leverage - b.leverage || new SafeDecimal(b.maxNotional).comparedTo(a.maxNotional);

type AllTiers = Partial<Record<string, LeverageTiers>>;

const askFor = (symbol?: string): Observable<AllTiers> =>
  askFutures('/leverage_config', { symbol }).pipe(
    map((tables) =>
      Object.fromEntries(
        recordsOf(tables).map((table) => {
          const rows = recordsOf(table.rows).map(toTier).toSorted(bySize);
          return [String(table.symbol), { maxLeverage: rows.at(-1)?.leverage ?? 0, rows }];
        }),
      ),
    ),
  );

/** The tiers of all pairs. Whoever asks for one pair afterwards finds it among them. */
export const allLeverageTiers: Question<AllTiers> = {
  key: ['futuresLeverage', 'all'],
  ask: () => askFor(),
  freshFor: lifetime,
};

export const leverageTiersOf = (symbol: string): Question<LeverageTiers> => ({
  key: ['futuresLeverage', 'pair', symbol],
  ask: () => {
    if (!symbol.includes('PERP'))
      return throwError(() => ({ code: '-1', message: `Symbol not supported: ${symbol}` }));
    const isKnown = queries.read(allLeverageTiers) !== undefined;
    return defer(() => (isKnown ? queries.fetch(allLeverageTiers) : askFor(symbol))).pipe(
      map((tables) => {
        const found = tables[symbol];
        if (!found?.rows.length) throw tradeError('TRADE_NOT_HAVE_LEVERAGED_CONFIG');
        return found;
      }),
    );
  },
  freshFor: lifetime,
});

/** The tier that a leverage falls in: its largest value is the most that may be held. Nothing for an impossible one. */
export const tierOfLeverage = (
  rows: readonly LeverageTier[] = [],
  leverage: number | string = 0,
): LeverageTier | undefined =>
  Number(leverage) > 0 ? rows.find((row) => row.leverage >= Number(leverage)) : undefined;

/** The tier of a position of some value; one that has outgrown them all is in the last. */
export const tierOfNotional = (rows: readonly LeverageTier[], notional: Numeric): LeverageTier | undefined =>
  new SafeDecimal(notional).greaterThan(0)
    ? (rows.findLast(({ maxNotional }) => new SafeDecimal(maxNotional).greaterThanOrEqualTo(notional)) ??
      rows[0])
    : undefined;

/** Asked for again and again until they are known, for nothing is ordered before. */
export const useLeverageTiers = (symbol: string, isActive = true) => {
  return useQuery({
    ...leverageTiersOf(symbol),
    enabled: isActive && symbol !== '',
    pollEvery: (known) => (known ? lifetime : 5000),
  });
};

/** `realMaxLeverage` is missing until it is known: nothing is ordered before. */
export const useLeverageConfigRow = (symbol: string, leverage?: number | string) => {
  const { data, error } = useLeverageTiers(symbol);
  return {
    maxLeverage: data?.maxLeverage ?? DefaultMaxLeverage,
    realMaxLeverage: data?.maxLeverage,
    curLeverageRow: tierOfLeverage(data?.rows, leverage),
    leverageConfig: data,
    leverageError: error ?? undefined,
  };
};

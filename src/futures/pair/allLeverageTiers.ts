import { map, type Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { askFutures } from '@/futures/requests';
import { type Data, defineRecord, figure, figureText, recordsOf } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import { AccountTradeType } from '@/network/edition/edition';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';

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

/** They hardly ever change. */
export const tiersLifetime = hour;

const toTier: (row: Data) => LeverageTier = defineRecord({
  leverage: figure('max_leverage'),
  maxNotional: figureText('notional_limit'),
  maintRate: figureText('maint_margin_ratio'),
  deduction: figureText('quick_deduction'),
});

/** Several sizes may share a leverage. */
const bySize = (a: LeverageTier, b: LeverageTier): number =>
  a.leverage - b.leverage || new SafeDecimal(b.maxNotional).comparedTo(a.maxNotional);

type AllTiers = Partial<Record<string, LeverageTiers>>;

/** The same for all: who trades no futures by hand asks for the bots' account. */
const askingAccount = () =>
  accountInfo.read().isEnableManualAccount ? AccountTradeType.trader : AccountTradeType.bot;

export const askForTiers = (symbol?: string): Observable<AllTiers> =>
  askFutures('/leverage_config', { symbol }, askingAccount()).pipe(
    map((tables) =>
      Object.fromEntries(
        recordsOf(tables).map((table) => {
          const rows = recordsOf(table.rows)
            .map(toTier)
            .filter(({ leverage }) => leverage > 0)
            .toSorted(bySize);
          return [String(table.symbol), { maxLeverage: rows.at(-1)?.leverage ?? 0, rows }];
        }),
      ),
    ),
  );

/** The tiers of all pairs. Whoever asks for one pair afterwards finds it among them. */
export const allLeverageTiers: ServerQuery<AllTiers> = {
  key: ['futuresLeverage', 'all'],
  ask: () => askForTiers(),
  freshFor: tiersLifetime,
};

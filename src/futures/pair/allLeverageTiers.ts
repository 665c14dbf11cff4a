import { map, type Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { queryFutures } from '@/futures/requests';
import {
  type Data,
  decimalTextField,
  defineRecord,
  numberOrNaN,
  toRecordList,
} from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import { AccountTradeType } from '@/network/edition/edition';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';

/** Larger positions have a lower maximum leverage and a higher maintenance margin. */
export interface LeverageTier {
  /** Maximum leverage of positions in this tier. */
  leverage: number;
  /** Maximum position value in this tier, in the quote coin. */
  maxNotional: string;
  /** Maintenance margin as a fraction of the position value. */
  maintRate: string;
  /** Deducted from the maintenance margin, so that it doesn't jump between tiers. */
  deduction: string;
}

export interface LeverageTiers {
  maxLeverage: number;
  /** Sorted from the lowest leverage (largest positions) to the highest. */
  rows: readonly LeverageTier[];
}

export const tiersLifetime = hour;

const toTier: (row: Data) => LeverageTier = defineRecord({
  leverage: numberOrNaN('max_leverage'),
  maxNotional: decimalTextField('notional_limit'),
  maintRate: decimalTextField('maint_margin_ratio'),
  deduction: decimalTextField('quick_deduction'),
});

/** Lowest leverage first. Of several tiers with the same leverage, the one for the largest positions comes first. */
const bySize = (a: LeverageTier, b: LeverageTier): number =>
  a.leverage - b.leverage || new SafeDecimal(b.maxNotional).comparedTo(a.maxNotional);

type AllTiers = Partial<Record<string, LeverageTiers>>;

/** Tiers are the same for all users, but the request needs an account: the bots' one if there is no manual account. */
const accountTypeForRequest = () =>
  accountInfo.read().isEnableManualAccount ? AccountTradeType.trader : AccountTradeType.bot;

/** Without `symbol`, loads the tiers of all pairs. */
export const queryLeverageTiers = (symbol?: string): Observable<AllTiers> =>
  queryFutures('/leverage_config', { symbol }, accountTypeForRequest()).pipe(
    map((tables) =>
      Object.fromEntries(
        toRecordList(tables).map((table) => {
          const rows = toRecordList(table.rows)
            .map(toTier)
            .filter(({ leverage }) => leverage > 0)
            .toSorted(bySize);
          return [String(table.symbol), { maxLeverage: rows.at(-1)?.leverage ?? 0, rows }];
        }),
      ),
    ),
  );

/** Tiers of all pairs. `leverageTiersOf` reads single pairs from here once they are loaded. */
export const allLeverageTiers: ServerQuery<AllTiers> = {
  key: ['futuresLeverage', 'all'],
  queryFn: () => queryLeverageTiers(),
  staleTime: tiersLifetime,
};

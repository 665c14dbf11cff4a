import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { RefreshBalancesFull, useBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { amountIfUnlisted, spotRowsOf } from '@/wallet/balances/spotRows';
import {
  saleProblemOf,
  useMoveUSCoinsNeedSell,
  useUSEnableSymbolStrings,
} from '@/wallet/moveToUS/coinsToSell';

/** Whether all balances are known, so that no coin is missing. */
const balancesStateOf = (snapshot: FullBalanceSnapshot | undefined, hasLastRequestFailed: boolean) => {
  if (!snapshot) return hasLastRequestFailed ? 'failed' : 'loading';
  // If some pages of the balances fail to load, the amount of unlisted coins is NaN instead of 0.
  const hasAllPages = !Number.isNaN(amountIfUnlisted(snapshot));
  const hasAllAmounts = spotRowsOf(snapshot)?.every(({ free }) => !Number.isNaN(Number(free))) ?? false;
  return hasAllPages && hasAllAmounts ? 'complete' : 'failed';
};

/**
 * The user's coins that the edition for the United States doesn't support, so that they have to be sold or withdrawn before the
 * move. They follow from two requests: the balances, and the pairs of that edition.
 */
export const useCoinsToSell = () => {
  const balances = useBalancesFull(useLocale(), usePageActive());
  // Balances from before the last restart can lack coins that have arrived since.
  const snapshot = balances?.isStored ? undefined : balances;
  const hasLastRequestFailed = useBalancesStale();
  const supportedPairs = useUSEnableSymbolStrings();
  const { symbolMap: pairs } = useSymbolAll();
  const valueGroups = useMoveUSCoinsNeedSell(snapshot).map((coins) =>
    coins.map((coin) => ({ ...coin, obstacle: saleProblemOf(coin, pairs, snapshot?.prices) })),
  );

  const balancesState = balancesStateOf(snapshot, hasLastRequestFailed);
  const isComplete = balancesState === 'complete' && supportedPairs.data !== undefined;
  return {
    /** The coins in groups of high, medium and low value. `obstacle`: why a coin can't be sold. */
    valueGroups,
    /** All coins are known. Otherwise, they are still loading, or loading them has failed (`hasFailed`). */
    isComplete,
    hasFailed: !isComplete && (supportedPairs.isError || balancesState === 'failed'),
    retry: () => {
      void supportedPairs.refetch();
      RefreshBalancesFull();
    },
    /** All pairs of this edition, on which the coins are sold. */
    pairs,
  };
};

import { forkJoin } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { balancePollInterval } from '@/wallet/balances/balancePace';
import { type BalanceGroup, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { combineDisplayList } from '@/wallet/balances/displayRows';
import { loadAllGroupRows } from '@/wallet/balances/loadAllGroupRows';
import { type BalanceSection, useBalancesFullSectionList } from '@/wallet/balances/sections';

const { lending, staking, shark_fin, arbitrage } = MainGroupTypeEnum;
const earnGroups = [lending, staking, shark_fin, arbitrage];

type Rows = NonNullable<BalanceGroup['list']>;

// Earn products are part of the user's balances, which the server returns in groups, such as savings or staking. Of long groups, it
// returns only the first rows ("truncated"), so the others are loaded separately.

/** All rows of truncated groups. */
const allRowsOf = (app_lang: string, types: readonly MainGroupTypeEnum[]): ServerQuery<readonly Rows[]> => ({
  key: ['earnHoldings', 'groups', app_lang, types],
  queryFn: () => forkJoin(types.map((type) => loadAllGroupRows({ type, has_more: true }, app_lang))),
});

/**
 * The user's earn products. Undefined until the balances are loaded.
 * - `sections`: the groups with their totals. Undefined if the server couldn't load them.
 * - `rows`: the single products of all groups. Undefined until truncated groups are loaded completely.
 * - `retryLoading`: only defined if loading these groups failed.
 */
export const useEarnHoldings = () => {
  const app_lang = useLocale();
  const isShown = [useIsLogin(), usePageActive()].every(Boolean);
  const balances = useBalancesFullSectionList(app_lang, isShown);
  const sections = balances?.list.filter(({ key }) => earnGroups.some((group) => group === key));
  const truncatedGroups = earnGroups.filter((group) =>
    sections?.some(({ key, has_more }) => key === group && has_more),
  );
  const {
    data: rowsOfTruncatedGroups,
    isLoading,
    error,
    refetch,
  } = useQuery({
    ...allRowsOf(app_lang, truncatedGroups),
    enabled: isShown && truncatedGroups.length > 0,
    // The values change with prices, like those of the other groups.
    refetchInterval: balancePollInterval,
  });
  if (!balances || !sections) return undefined;
  // The server omits groups without balances. So without sections, the user has no earn products, or the server couldn't load them.
  const haveSectionsFailed = sections.length === 0 && !earnGroups.some(balances.isKnown);
  if (haveSectionsFailed) return { isLoading };
  if (truncatedGroups.length > 0 && !rowsOfTruncatedGroups)
    return { isLoading, sections, retryLoading: error ? refetch : undefined };
  const rowsOf = ({ key, data }: BalanceSection) => {
    // One list for each of the `truncatedGroups`, in the same order. Undefined for other groups.
    const reloadedRows = rowsOfTruncatedGroups?.[truncatedGroups.findIndex((group) => group === key)];
    return reloadedRows ? combineDisplayList(key, balances.prices, reloadedRows) : data;
  };
  return { isLoading, sections, rows: sections.flatMap(rowsOf) };
};

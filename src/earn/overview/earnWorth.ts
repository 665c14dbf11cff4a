import { forkJoin } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { type PlainMessageId, useLocale } from '@/base/texts/translate';
import { holdingName } from '@/bot/kinds/holdingNames';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { balancePollInterval } from '@/wallet/balances/balancePace';
import { type BalanceGroup, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { combineDisplayList, type DisplayRow, isCoinDisplayRow } from '@/wallet/balances/displayRows';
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

const isLoan = ({ name }: { name: PlainMessageId }) => name === 'wallet_collateral_less_debt';

/** Value by kind of product in USD, highest first, with loan collateral last. A value is undefined if a price is missing. */
const valuesByKind = (rows: readonly DisplayRow[]) => {
  const kinds = new Map<PlainMessageId, SafeDecimal | undefined>();
  for (const row of rows) {
    if (isCoinDisplayRow(row)) continue;
    const name = holdingName(row.hm_order_type);
    const valueSoFar = kinds.has(name) ? kinds.get(name) : new SafeDecimal(0);
    kinds.set(name, row.totalValue === undefined ? undefined : valueSoFar?.plus(row.totalValue));
  }
  return [...kinds]
    .map(([name, value]) => ({ name, value }))
    .toSorted((a, b) => Number(isLoan(a)) - Number(isLoan(b)) || Number(b.value ?? 0) - Number(a.value ?? 0));
};

/** Total of the groups in USDT, which is displayed like US dollars. Undefined if the total of a group is unknown. */
const totalOf = (sections: readonly BalanceSection[]) => {
  const total = SafeDecimal.sum(0, ...sections.map(({ total_in_usdt }) => orNaN(total_in_usdt)));
  return total.isNaN() ? undefined : total;
};

/**
 * The user's earn products. Undefined until the balances are loaded.
 * - `sections`: the groups with their totals. Undefined if the server couldn't load them.
 * - `rows`: the single products of all groups. Undefined until truncated groups are loaded completely.
 */
export const useEarnHoldings = () => {
  const app_lang = useLocale();
  const isShown = [useIsLogin(), usePageActive()].every(Boolean);
  const balances = useBalancesFullSectionList(app_lang, isShown);
  const sections = balances?.list.filter(({ key }) => earnGroups.some((group) => group === key));
  const truncated = earnGroups.filter((group) =>
    sections?.some(({ key, has_more }) => key === group && has_more),
  );
  const {
    data: completeRows,
    isLoading,
    error,
    refetch,
  } = useQuery({
    ...allRowsOf(app_lang, truncated),
    enabled: isShown && truncated.length > 0,
    // The values change with prices, like those of the other groups.
    refetchInterval: balancePollInterval,
  });
  if (!balances || !sections) return undefined;
  // The server omits groups without balances: `isKnown` is true for them, and the total is 0. It is false if the server couldn't
  // load the balances, or sent groups of a new type. Pages then show "--" as the total.
  const areSectionsKnown = sections.length > 0 || earnGroups.some(balances.isKnown);
  if (!areSectionsKnown) return { isLoading };
  const isComplete = truncated.length === 0 || completeRows !== undefined;
  const rowsOf = ({ key, data }: BalanceSection) => {
    // `completeRows` has one list for each of the `truncated` groups, in the same order. All other groups were complete from the
    // start.
    const rows = completeRows?.[truncated.findIndex((group) => group === key)];
    return rows ? combineDisplayList(key, balances.prices, rows) : data;
  };
  const retryLoading = !isComplete && error ? refetch : undefined;
  return {
    isLoading,
    sections,
    retryLoading,
    rows: isComplete ? sections.flatMap(rowsOf) : undefined,
  };
};

/** Value of the user's earn products in USD, in total and by kind. The kinds are undefined until all rows are loaded. */
export const useEarnValue = () => {
  const holdings = useEarnHoldings();
  const kinds = holdings?.rows && valuesByKind(holdings.rows);
  const sum = kinds && SafeDecimal.sum(0, ...kinds.map(({ value }) => orNaN(value)));
  // The server can return the total of a group without its rows. The sum of all rows would then be too low, so the groups' totals
  // are added up instead.
  const areRowsComplete = holdings?.sections?.every(
    ({ data, total_in_usdt }) => data.length > 0 || Number(total_in_usdt) === 0,
  );
  const totalValue = () => {
    if (areRowsComplete && sum && !sum.isNaN()) return sum;
    return holdings?.sections && totalOf(holdings.sections);
  };
  return {
    total: totalValue(),
    kinds,
    isLoading: holdings?.isLoading ?? true,
    /** Retries loading the rows. Undefined unless that failed. */
    retryLoading: holdings?.retryLoading,
  };
};

import { forkJoin } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { type PlainMessageId, useLocale } from '@/base/texts/translate';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { askedEvery } from '@/wallet/balances/balancePace';
import { type BalanceGroup, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { holdingName } from '@/wallet/balances/holdingNames';
import {
  type BalanceSection,
  combineDisplayList,
  type DisplayRow,
  isCoinDisplayRow,
  useBalancesFullSectionList,
} from '@/wallet/balances/sections';
import { wholeGroup } from '@/wallet/balances/wholeGroup';

const { lending, staking, shark_fin, arbitrage } = MainGroupTypeEnum;
const earnGroups = [lending, staking, shark_fin, arbitrage];

type Rows = NonNullable<BalanceGroup['list']>;

/** All rows of groups that are too long for one answer. */
const wholeGroups = (app_lang: string, types: readonly MainGroupTypeEnum[]): Question<readonly Rows[]> => ({
  key: ['earnHoldings', 'groups', app_lang, types],
  ask: () => forkJoin(types.map((type) => wholeGroup({ type, has_more: true }, app_lang))),
});

const isLoan = ({ name }: { name: PlainMessageId }) => name === 'wallet_collateral_less_debt';

/** What lies in earn products of each kind, in US dollars: the most first, and what guards a loan last. A part can be unknown. */
const worthByKind = (rows: readonly DisplayRow[]) => {
  const kinds = new Map<PlainMessageId, SafeDecimal | undefined>();
  for (const row of rows) {
    if (isCoinDisplayRow(row)) continue;
    const name = holdingName(row.hm_order_type);
    const known = kinds.has(name) ? kinds.get(name) : new SafeDecimal(0);
    kinds.set(name, row.totalValue === undefined ? undefined : known?.plus(row.totalValue));
  }
  return [...kinds]
    .map(([name, value]) => ({ name, value }))
    .toSorted((a, b) => Number(isLoan(a)) - Number(isLoan(b)) || Number(b.value ?? 0) - Number(a.value ?? 0));
};

const knownGroups: ReadonlySet<string> = new Set(Object.values(MainGroupTypeEnum));

const totalOf = (sections: readonly BalanceSection[]) => {
  const total = SafeDecimal.sum(0, ...sections.map(({ total_in_usdt }) => orNaN(total_in_usdt)));
  return total.isNaN() ? undefined : total;
};

/** What the user has in earn products, as the assets page tells it; rows only once all of them are known. */
export const useEarnHoldings = () => {
  const app_lang = useLocale();
  const isShown = [useIsLogin(), usePageActive()].every(Boolean);
  const balances = useBalancesFullSectionList(app_lang, isShown);
  const sections = balances?.list.filter(({ key }) => earnGroups.some((group) => group === key));
  const long = earnGroups.filter((group) => sections?.some(({ key, has_more }) => key === group && has_more));
  const {
    data: whole,
    isLoading,
    error,
    refetch,
  } = useQuery({
    ...wholeGroups(app_lang, long),
    enabled: isShown && long.length > 0,
    // Their worth follows the prices, as that of the others does.
    pollEvery: askedEvery,
  });
  if (!balances || !sections) return undefined;
  // It may lie in groups whose names are new to the app.
  if (!sections.length && balances.list.some(({ key }) => !knownGroups.has(key))) return { isLoading };
  const isWhole = long.length === 0 || whole !== undefined;
  const rowsOf = ({ key, data }: BalanceSection) => {
    const rows = whole?.[long.findIndex((group) => group === key)];
    return rows ? combineDisplayList(key, balances.prices, rows) : data;
  };
  const askAgain = !isWhole && error ? refetch : undefined;
  return { isLoading, sections, askAgain, rows: isWhole ? sections.flatMap(rowsOf) : undefined };
};

/** What it is worth: what one has is told once. Kinds are told when all rows are known, and then add up to the total. */
export const useEarnWorth = () => {
  const held = useEarnHoldings();
  const kinds = held?.rows && worthByKind(held.rows);
  const sum = kinds && SafeDecimal.sum(0, ...kinds.map(({ value }) => orNaN(value)));
  // A group without rows can be worth something all the same: then the lines aren't all of it.
  const isAll = held?.sections?.every(
    ({ data, total_in_usdt }) => data.length > 0 || Number(total_in_usdt) === 0,
  );
  return {
    total: isAll && sum && !sum.isNaN() ? sum : held?.sections && totalOf(held.sections),
    kinds,
    isLoading: held?.isLoading ?? true,
    /** There where the rows could not be had. */
    askAgain: held?.askAgain,
  };
};

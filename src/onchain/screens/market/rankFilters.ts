import type { DegenPeriodType, PeriodType, SortKey } from '@/onchain/records/rankedTokens';
import type { TraderPeriodType } from '@/onchain/records/traders';
import {
  all,
  type ListFilter,
  type SelectedFilters,
  selectedOptionOf,
} from '@/onchain/screens/lists/listFilters';
import type { RankColumns } from './TopCoinItem';

// Filters of the rankings, and the columns of token rankings, which depend on them.

const periodOf = <Period extends string>(
  defaultKey: Period,
  choices: ListFilter<Period>['choices'],
): ListFilter<Period> => ({ key: 'period', title: 'onchain_filter_period', choices, defaultKey });

const hour = { key: '1h', title: 'onchain_period_1h' } as const;
const sixHours = { key: '6h', title: 'onchain_period_6h' } as const;
const day = { key: '24h', title: 'onchain_period_24h' } as const;

export const trendPeriod = periodOf<PeriodType>('1h', [
  { key: '5m', title: 'onchain_period_5m' },
  hour,
  sixHours,
  day,
]);
/** Periods for which the server sends price changes. */
export const changePeriod = periodOf<'1h' | '24h'>('1h', [hour, day]);
export const buyPeriod = periodOf<DegenPeriodType>('15m', [
  { key: '15m', title: 'onchain_period_15m' },
  hour,
  sixHours,
  day,
]);
export const traderPeriod = periodOf<TraderPeriodType>('7d', [
  { key: '1d', title: 'onchain_period_1d' },
  { key: '7d', title: 'word_7_days' },
  { key: '30d', title: 'word_30_days' },
]);

/** "Smart money" are successful wallets. */
export const sorting: ListFilter<SortKey> = {
  key: 'sorting',
  title: 'onchain_filter_sort',
  choices: [
    { key: 'smartmoney', title: 'onchain_sort_by_smart' },
    { key: 'swaps', title: 'onchain_sort_by_swaps' },
    { key: 'volume', title: 'onchain_sort_by_volume' },
    { key: 'marketcap', title: 'word_market_cap' },
    { key: 'liquidity', title: 'onchain_sort_by_liquidity' },
    { key: 'change', title: 'onchain_sort_by_change' },
    { key: 'price', title: 'word_price' },
    { key: 'poolcreation', title: 'onchain_sort_by_age' },
  ],
  defaultKey: 'smartmoney',
};
export const sortDirection: ListFilter<'desc' | 'asc'> = {
  key: 'sortMethod',
  title: 'onchain_filter_order',
  choices: [
    { key: 'desc', title: 'onchain_filter_order_desc' },
    { key: 'asc', title: 'onchain_filter_order_asc' },
  ],
  defaultKey: 'desc',
};
export const age: ListFilter<'all' | '24h'> = {
  key: 'age',
  title: 'onchain_filter_age',
  choices: [
    { key: 'all', title: 'onchain_filter_age_all' },
    { key: '24h', title: 'onchain_filter_age_new' },
  ],
  defaultKey: all,
};

export const maxAgeOf = (selectedFilters: SelectedFilters) =>
  selectedOptionOf(age, selectedFilters) === all ? undefined : '24h';

/** The rows show the value by which the tokens are sorted. For sort keys that aren't listed here, they show the volume. */
const figures: Partial<Record<SortKey, RankColumns['figure']>> = {
  swaps: 'swaps',
  marketcap: 'market_cap',
  liquidity: 'liquidity',
};
/**
 * The server sends changes for two periods only. For other periods, rows show the closest one, with its title in
 * `RankColumns.changePeriod`.
 */
const changes: Record<DegenPeriodType | PeriodType, Pick<RankColumns, 'change' | 'changePeriod'>> = {
  '5m': { change: 'price_1h', changePeriod: hour.title },
  '15m': { change: 'price_1h', changePeriod: hour.title },
  '1h': { change: 'price_1h' },
  '6h': { change: 'price_24h', changePeriod: day.title },
  '24h': { change: 'price_24h' },
};
export const columnsFor = (period: keyof typeof changes, sortKey: SortKey = 'volume'): RankColumns => ({
  ...changes[period],
  figure: figures[sortKey] ?? 'volume',
});

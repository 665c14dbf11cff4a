/*
 * Asks for Binance's leverage levels through a cached query and gives the caller the usable groups
 * with a loading flag. An answer of an unexpected shape becomes an empty list instead of an error.
 */
import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { requestBinanceLeverageConfigures } from '@/trade_api/markets/marketQueries';
import type { LeverageGroup } from './margin';

/**
 * Checks only that the three fields are arrays, not what they contain or whether their lengths
 * match.
 */
const isGroup = (group: unknown): group is LeverageGroup =>
  isRecord(group) &&
  [group.symbols, group.max_position_levels, group.maintenance_margin_levels].every(Array.isArray);

const leverageGroups: Question<LeverageGroup[]> = {
  key: ['outsideLeverageGroups'],
  ask: () =>
    requestBinanceLeverageConfigures('binance').pipe(
      map((file) =>
        isRecord(file) && Array.isArray(file.leverage_levels) ? file.leverage_levels.filter(isGroup) : [],
      ),
    ),
  freshFor: 3_600_000,
};

/** How much margin positions of a size need, for each group of pairs. */
export const useBinanceLeverageConfig = (enabled = true) => {
  // While there is no data, callers get an empty list.
  const { data = [], isLoading } = useQuery({ ...leverageGroups, enabled });
  return { groups: data, isLoading };
};

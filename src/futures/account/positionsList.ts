import { useMemo } from 'react';
import { usePartOfUserValue } from '@/base/store/userValue';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { type FuturesPosition, isVirtualSymbol } from './customAsset';
import { useCustomAssetsV2 } from './displayedAccount';
import { customAssets, useFuturesBalance } from './futuresAccount';

const bySymbol = (a: FuturesPosition, b: FuturesPosition): number => {
  if (a.symbol === b.symbol) return 0;
  return a.symbol < b.symbol ? -1 : 1;
};
const newestFirst = (a: FuturesPosition, b: FuturesPosition): number => b.created_time - a.created_time;
const longFirst = (a: FuturesPosition, b: FuturesPosition): number => {
  if (a.position_side === b.position_side) return 0;
  return a.position_side === 'LONG' ? -1 : 1;
};

/** Sort group of a position: 0 for the displayed pair, 1 BTC, 2 ETH, 3 others, 4 for the demo currency. */
const sortGroupOf = (symbol: string, displayedSymbol: string) => {
  if (symbol === displayedSymbol) return 0;
  if (isVirtualSymbol(symbol)) return 4;
  const majorIndex = ['BTC.', 'ETH.'].findIndex((coin) => symbol.startsWith(coin));
  return majorIndex < 0 ? 3 : majorIndex + 1;
};

/** Sorts positions by group, then newest first. Demo positions are sorted by pair first. */
export const sortPositions = (
  positions: readonly FuturesPosition[],
  displayedSymbol = '',
): FuturesPosition[] =>
  positions.toSorted((a, b) => {
    const group = sortGroupOf(a.symbol, displayedSymbol);
    const byGroup = group - sortGroupOf(b.symbol, displayedSymbol);
    if (byGroup !== 0) return byGroup;
    const isDemo = group === 4;
    return isDemo
      ? bySymbol(a, b) || newestFirst(a, b) || longFirst(a, b)
      : newestFirst(a, b) || bySymbol(a, b) || longFirst(a, b);
  });

interface ListOptions {
  /** Pair displayed on the page. */
  symbol?: string;
  /** While `false`, the list isn't updated. */
  active?: boolean;
  /** Includes positions in the demo currency. */
  includeVirtual?: boolean;
  /** Applies only to `positions` of the result. */
  filter?: (position: FuturesPosition) => boolean;
}

/** The user's open positions, sorted for display. */
export const usePositionsList = ({
  symbol = '',
  active = true,
  includeVirtual = true,
  filter,
}: ListOptions = {}) => {
  const asset = useCustomAssetsV2({ active });
  const sorted = useMemo(
    () =>
      sortPositions(
        [...(asset?.positions ?? []), ...((includeVirtual && asset?.virtualPositions) || [])],
        symbol,
      ),
    [asset?.positions, asset?.virtualPositions, includeVirtual, symbol],
  );
  return {
    isLoading: asset === undefined,
    positions: filter ? sorted.filter(filter) : sorted,
    /** All positions by pair, always with those in the demo currency. */
    positionMap: asset?.positionMap ?? {},
    /** Number of all positions, except for those in the demo currency. */
    totalCount: asset?.positions.length ?? 0,
  };
};

const sumOf = (positions: FuturesPosition[] | undefined, name: 'positionValue' | 'initialMargin') =>
  positions
    ?.reduce((sum, position) => sum.plus(new SafeDecimal(orNaN(position[name])).abs()), new SafeDecimal(0))
    .toFixed() ?? '';

/**
 * The user's open positions in one futures pair, the sums of their values and margins, and the balances of the pair's two coins.
 * Without positions, the sums are empty texts.
 */
export const useFPBalanceInfo = (base: string, quote: string, active = true) => {
  const positions = usePartOfUserValue(
    customAssets,
    (asset) => asset?.positionMap[`${base}/${quote}`],
    active,
  );
  return {
    baseBalance: useFuturesBalance(base, active),
    quoteBalance: useFuturesBalance(quote, active),
    /** A list, as a pair can have several positions, such as a long and a short one. Undefined without any. */
    position: positions,
    positionValue: sumOf(positions, 'positionValue'),
    initMargin: sumOf(positions, 'initialMargin'),
  };
};

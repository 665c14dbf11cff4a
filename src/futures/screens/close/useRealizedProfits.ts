import type { FuturesPosition } from '@/futures/account/customAsset';
import { realizedResultOf, useCashflows } from '@/futures/records/positionRecords';

/**
 * Returns a function for the realized results of a position so far: profit of closed parts, fees and funding, in the quote coin.
 * It returns undefined while loading, and if the exchange doesn't return the position's cashflows.
 */
export const useRealizedProfits = (positions: readonly FuturesPosition[]) => {
  const flowsOf = useCashflows(positions, { isHistory: false });
  return ({ position_id, symbol, realizedPnl: realized }: FuturesPosition) => {
    const flows = flowsOf(position_id);
    return flows ? realizedResultOf(flows, { coin: symbol.split('/')[1] ?? '', realized }) : undefined;
  };
};

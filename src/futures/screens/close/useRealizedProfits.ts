import type { FuturesPosition } from '@/futures/account/customAsset';
import { realizedResultOf, useCashflows } from '@/futures/records/positionRecords';

/** Returns the realized profit of open positions after fees and funding; undefined while unknown. */
export const useRealizedProfits = (positions: readonly FuturesPosition[]) => {
  const flowsOf = useCashflows(positions, { isHistory: false });
  return ({ position_id, symbol, realizedPnl: realized }: FuturesPosition) => {
    const flows = flowsOf(position_id);
    return flows ? realizedResultOf(flows, { coin: symbol.split('/')[1] ?? '', realized }) : undefined;
  };
};

import { useState } from 'react';
import { useInterval } from '@/component/hooks/timing';
import { getGlobalQuotationSocketManager } from '@/market/quotation/getGlobalQuotationSocketManager';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { State } from '@/network/store/RuntimeStateManager';

/** In seconds. A connection that breaks is back sooner, as a rule. */
const patience = 4;

const isConnected = () =>
  [getGlobalQuotationSocketMgr(), getGlobalQuotationSocketManager()].every(
    ({ isWanted, connectionState }) => !isWanted || connectionState === State.DONE,
  );

/** Whether prices stand still since their connection is gone and does not come back. */
export const useIsStreamLost = (isActive: boolean): boolean => {
  const [lostFor, setLostFor] = useState(0);
  useInterval(
    () => setLostFor((last) => (isConnected() ? 0 : Math.min(last + 1, patience))),
    isActive ? 1000 : undefined,
  );
  return lostFor === patience;
};

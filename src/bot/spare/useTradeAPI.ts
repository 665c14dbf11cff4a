// Interface of bots, which no page uses at present. Pages import single requests.

import { useEffect, useState } from 'react';
import { of, switchMap } from 'rxjs';
import { useRefetchAfterChange } from '@/change/busy';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { createWebTradeAPI, type TradeAPIImpl } from './TradeAPIImpl';

/** Trading API of the signed-in user. Undefined for guests. `VIZEDIR2` is the exchange itself. */
export const useTradeAPI = (): TradeAPIImpl | undefined => {
  const [tradeAPI, setTradeAPI] = useState<TradeAPIImpl>();
  useEffect(() => {
    const subscription = getTradeDependencyInstance()
      .registerUserId()
      .pipe(switchMap((userId) => (userId ? createWebTradeAPI(ExchangeID.VIZEDIR2) : of(undefined))))
      .subscribe(setTradeAPI);
    return () => subscription.unsubscribe();
  }, []);
  // The API polls some lists: this refreshes them immediately.
  useRefetchAfterChange('bot/', () => tradeAPI?.apiAdapter.refreshRightNow.next());
  return tradeAPI;
};

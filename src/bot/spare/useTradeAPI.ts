import { useEffect, useState } from 'react';
import { of, switchMap } from 'rxjs';
import { useRefetchAfterChange } from '@/change/busy';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { createWebTradeAPI, type TradeAPIImpl } from './TradeAPIImpl';

// Spare: pages import the single request that they send.

/** The signed-in user's trading on the own market; nothing for a guest. */
export const useTradeAPI = (): TradeAPIImpl | undefined => {
  const [tradeAPI, setTradeAPI] = useState<TradeAPIImpl>();
  useEffect(() => {
    const following = getTradeDependencyInstance()
      .registerUserId()
      .pipe(switchMap((userId) => (userId ? createWebTradeAPI(ExchangeID.VIZEDIR2) : of(undefined))))
      .subscribe(setTradeAPI);
    return () => following.unsubscribe();
  }, []);
  useRefetchAfterChange('bot/', () => tradeAPI?.apiAdapter.refreshRightNow.next());
  return tradeAPI;
};

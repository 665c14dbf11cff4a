import { useEffect, useState } from 'react';
import { getMarketCustomizedQuotation } from '@/market/catalogue/marketLists';
import type { MarketMenuConfig } from '@/market/tags/marketMenu';
import { requestWithCache } from '@/network/cache/requestWithCache';
import { AuthType } from '@/network/request/AuthType';

type Menus = MarketMenuConfig['menus'];

const follow = (tell: (menus: Menus) => void) => {
  const request = requestWithCache(
    'KEY_MARKET_MENU',
    (config: MarketMenuConfig) => tell(config.menus),
    getMarketCustomizedQuotation(AuthType.None),
  ).subscribe({ next: ({ menus }) => tell(menus), error: () => {} });
  return () => request.unsubscribe();
};

/** How the exchange arranges its pairs: the last known arrangement until the servers answer. */
export const useMarketMenu = () => {
  const [menus, setMenus] = useState<Menus>({});
  useEffect(() => follow(setMenus), []);
  return menus;
};

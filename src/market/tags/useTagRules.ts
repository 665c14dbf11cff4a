import { Observable } from 'rxjs';
import { getMarketCustomizedQuotation } from '@/market/catalogue/marketRequests';
import { requestWithCache } from '@/network/cache/requestWithCache';
import { hour } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import type { MarketMenuConfig, TagRules } from './marketMenu';

/** Query for the server's market menu and tag rules. Returns the stored ones first. */
export const marketMenu: ServerQuery<MarketMenuConfig> = {
  key: ['market', 'menu'],
  queryFn: () =>
    new Observable((subscriber) =>
      requestWithCache(
        'KEY_MARKET_MENU',
        (last: MarketMenuConfig) => subscriber.next(last),
        getMarketCustomizedQuotation(AuthType.None),
      ).subscribe(subscriber),
    ),
  staleTime: hour,
};

/** Rules for tags of pairs. Undefined while loading. */
export const useTagRules = (isActive = true): TagRules | undefined =>
  useQuery({ ...marketMenu, enabled: isActive }).data?.tagRules;

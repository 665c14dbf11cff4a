import { Observable } from 'rxjs';
import { getMarketCustomizedQuotation } from '@/market/catalogue/marketLists';
import { requestWithCache } from '@/network/cache/requestWithCache';
import { hour } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import type { MarketMenuConfig, TagRules } from './marketMenu';

/** How the exchange arranges its pairs: the last known arrangement until the servers answer. */
export const marketMenu: Question<MarketMenuConfig> = {
  key: ['market', 'menu'],
  ask: () =>
    new Observable((asker) =>
      requestWithCache(
        'KEY_MARKET_MENU',
        (last: MarketMenuConfig) => asker.next(last),
        getMarketCustomizedQuotation(AuthType.None),
      ).subscribe(asker),
    ),
  freshFor: hour,
};

/** What the exchange says of the pairs that bear a tag; nothing until it is known. */
export const useTagRules = (isActive = true): TagRules | undefined =>
  useQuery({ ...marketMenu, enabled: isActive }).data?.tagRules;

import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { getMarketCustomizedQuotation } from '../catalogue/marketLists';
import type { TagRules } from './marketMenu';

/** What the exchange says of the pairs that bear a tag; nothing until it is known. */
export const useTagRules = (isActive = true): TagRules | undefined =>
  useQuery({
    key: ['market', 'menuRules'],
    ask: () => getMarketCustomizedQuotation(AuthType.None),
    freshFor: 3_600_000,
    enabled: isActive,
  }).data?.tagRules;

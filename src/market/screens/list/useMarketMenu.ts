import type { MarketMenuConfig } from '@/market/tags/marketMenu';
import { marketMenu } from '@/market/tags/useTagRules';
import { useQuery } from '@/network/query/useQuery';

const noMenus: MarketMenuConfig['menus'] = {};

/** Menus of the market pages. Empty until loaded. */
export const useMarketMenu = () => useQuery(marketMenu).data?.menus ?? noMenus;

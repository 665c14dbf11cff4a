import type { MarketMenuConfig } from '@/market/tags/marketMenu';
import { marketMenu } from '@/market/tags/useTagRules';
import { useQuery } from '@/network/query/useQuery';

const none: MarketMenuConfig['menus'] = {};

/** The menus of the market pages. Built-in ones stand in for those that nobody has told yet. */
export const useMarketMenu = () => useQuery(marketMenu).data?.menus ?? none;

import { type NavigationProp, useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { accountInfo } from '@/account/state/accountInfo';
import { useRouteParams } from '@/base/route/routeHooks';
import type { PlainMessageId } from '@/base/texts/translate';
import { TickerPageName } from '@/market/screens/list/TickerPageName';

/** Tabs of the market page: the favourites, and the markets by the ids of the server's menu. */
export type MarketTab = 'PICKS' | 'spot_main' | 'perp_main' | 'spot_meme';

export const marketTabs: readonly { key: MarketTab; title: PlainMessageId }[] = [
  { key: TickerPageName.PICKS, title: 'picker_favourites' },
  { key: 'spot_main', title: 'word_spot' },
  { key: 'perp_main', title: 'word_futures' },
  { key: 'spot_meme', title: 'market_tab_memes' },
];

const indexOfTab = (tab: unknown) => marketTabs.findIndex(({ key }) => key === tab);
const initialIndex = () => indexOfTab(accountInfo.read().favoriteSymbols?.length ? 'PICKS' : 'spot_main');

/** Index of the selected tab, and a function that changes it. The tab is also part of the address. */
export const useMarketTab = () => {
  const navigation = useNavigation<NavigationProp<Record<string, { tab?: MarketTab } | undefined>>>();
  const params = useRouteParams();
  const [lastParams, setLastParams] = useState<object>();
  const [index, setIndex] = useState(initialIndex);
  // A link to this page can select another tab while the page is already open.
  if (lastParams !== params) {
    setLastParams(params);
    if (indexOfTab(params.tab) >= 0) setIndex(indexOfTab(params.tab));
  }
  const selectTab = (next: number) => {
    setIndex(next);
    navigation.setParams({ tab: marketTabs[next]?.key });
  };
  return [index, selectTab] as const;
};

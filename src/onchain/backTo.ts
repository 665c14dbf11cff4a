import { navigate } from '@/base/route/navigation';
import type { MarketPageTabName, WalletMainTabRouterName } from './routes';

// Return to a tab of the wallet after a page is finished.

// "tlerm" is a misspelling in the name of the page.
const walletTab = (naviTab: WalletMainTabRouterName) =>
  ({ screen: 'tlerm_my_wallet', params: { naviTab } }) as const;
const toMarket = (naviTab: MarketPageTabName) =>
  navigate('TrelmMain', { screen: 'trelm_market', params: { naviTab } });

/** The history of transactions. Returns a new object each time, as the router ignores parameters that it has already applied. */
export const walletHistory = () => walletTab('HISTORY');

export const backToWalletCoinList = () => navigate('TrelmMain', walletTab('COIN_LIST'));
export const backToWalletHistory = () => navigate('TrelmMain', walletHistory());
export const backToHotRecommend = () => toMarket('hotTrendRecommend');
export const backToIncrease = () => toMarket('increaseTrendRecommend');
export const backToDecrease = () => toMarket('decreaseTrendRecommend');
export const backToDiscover = () => navigate('TrelmMain', { screen: 'trelm_discover' });

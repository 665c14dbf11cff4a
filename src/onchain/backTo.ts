import { navigate } from '@/base/route/navigation';
import type { MarketPageTabName, WalletMainTabRouterName } from './routes';

// The ways back to the wallet's tabs, for pages that have done their work.

const walletTab = (naviTab: WalletMainTabRouterName) =>
  ({ screen: 'tlerm_my_wallet', params: { naviTab } }) as const;
const toMarket = (naviTab: MarketPageTabName) =>
  navigate('TrelmMain', { screen: 'trelm_market', params: { naviTab } });

/** Where what was sent stands, and what became of it. A new object each time: the router obeys each only once. */
export const walletHistory = () => walletTab('HISTORY');

export const backToWalletCoinList = () => navigate('TrelmMain', walletTab('COIN_LIST'));
export const backToWalletHistory = () => navigate('TrelmMain', walletHistory());
export const backToHotRecommend = () => toMarket('hotTrendRecommend');
export const backToIncrease = () => toMarket('increaseTrendRecommend');
export const backToDecrease = () => toMarket('decreaseTrendRecommend');
export const backToDiscover = () => navigate('TrelmMain', { screen: 'trelm_discover' });

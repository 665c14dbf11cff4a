import { navigate } from '@/base/route/navigation';
import type { MarketPageTabName, WalletMainTabRouterName } from './routes';

// The ways back to the wallet's tabs, for pages that have done their work.

const toWallet = (naviTab: WalletMainTabRouterName) =>
  navigate('TrelmMain', { screen: 'tlerm_my_wallet', params: { naviTab } });
const toMarket = (naviTab: MarketPageTabName) =>
  navigate('TrelmMain', { screen: 'trelm_market', params: { naviTab } });

export const backToWalletCoinList = () => toWallet('COIN_LIST');
export const backToWalletHistory = () => toWallet('HISTORY');
export const backToHotRecommend = () => toMarket('hotTrendRecommend');
export const backToIncrease = () => toMarket('increaseTrendRecommend');
export const backToDecrease = () => toMarket('decreaseTrendRecommend');
export const backToDiscover = () => navigate('TrelmMain', { screen: 'trelm_discover' });

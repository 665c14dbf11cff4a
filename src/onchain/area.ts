import { defineArea } from '@/base/route/defineArea';
import { userChange$ } from '@/network/user/userChange';
import { clearTrelmData } from './storedKeys';

// In names, "Trelm" stands for the on-chain wallet, and "degen" for a successful trader.
const routes = {
  TrelmMain: () => import('./screens/home/TrelmTabRouter'),
  WalletCoinManagementPage: () => import('./screens/coins/WalletCoinManagementPage'),
  WalletCustomizedCoinPage: () => import('./screens/coins/WalletCustomizedCoinPage'),
  WalletDepositPage: () => import('./screens/deposit/WalletDepositPage'),
  WalletWithdrawSelectCoinPage: () => import('./screens/send/WalletWithdrawSelectCoinPage'),
  WalletWithdrawPage: () => import('./screens/send/WalletWithdrawPage'),
  WalletHistoryDetailPage: () => import('./screens/history/WalletHistoryDetailPage'),
  WalletAccountSwapPage: () => import('./screens/swap/WalletAccountSwapPage'),
  WalletAccountRiskPage: () => import('./screens/swap/WalletAccountRiskPage'),
  WalletCoinDetailPage: () => import('./screens/token/WalletCoinDetailPage'),
  WalletDegenDetailPage: () => import('./screens/token/trader/WalletDegenDetailPage'),
  WalletFollowedTokenPage: () => import('./screens/market/WalletFollowedTokenPage'),
  WalletUserMainPage: () => import('./screens/trader/WalletUserMainPage'),
  WalletUserFollowListPage: () => import('./screens/trader/WalletUserFollowListPage'),
  TrelmRebatePage: () => import('./screens/rebates/TrelmRebatePage'),
  TrelmRecordsPage: () => import('./screens/rebates/TrelmRecordsPage'),
};

declare module '@/base/route/params' {
  interface AreaRoutes {
    onchain: typeof routes;
  }
}

export const onchainArea = defineArea({
  name: 'onchain',
  routes,
  // The first name is misspelled, but stays, as addresses contain it.
  innerPages: { TrelmMain: ['tlerm_my_wallet', 'trelm_market', 'trelm_discover'] },
  deepLinks: {
    TrelmMain: ['screen'],
    // These pages validate the on-chain address before they load anything.
    WalletCoinDetailPage: ['token_address'],
    // Addresses of the trader and the token.
    WalletDegenDetailPage: ['maker', 't'],
    WalletUserMainPage: ['wallet_address'],
  },
  start: [() => userChange$.subscribe(clearTrelmData)],
});

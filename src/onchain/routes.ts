import type { NavigatorScreenParams } from '@react-navigation/native';
import type { WalletBalance } from './records/ownWallet';

/** The wallet's tabs. Their names stand in links. */
export type TrelmTabParams = {
  tlerm_my_wallet: { naviTab?: WalletMainTabRouterName } | undefined;
  trelm_market: { naviTab?: MarketPageTabName } | undefined;
  trelm_discover: undefined;
};
export type WalletMainTabRouterName = 'COIN_LIST' | 'HISTORY';
export type MarketPageTabName =
  | 'hotTrendRecommend'
  | 'increaseTrendRecommend'
  | 'decreaseTrendRecommend'
  | 'topWallets'
  | 'smartBuys';

/** The last one: whom the user follows on a network outside the app, as far as their wallets are known. */
export type FollowListKind = 'followed' | 'recommended' | 'kol' | 'friends';

/** Money leaves for the user's own account at the exchange. */
interface ToExchange {
  isFromTrelm?: boolean;
  /** Only pages of the app hand in where coins go, never a link. */
  targetAddress?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    TrelmMain: NavigatorScreenParams<TrelmTabParams> | undefined;
    WalletDepositPage: { walletAddress?: string } | undefined;
    WalletWithdrawSelectCoinPage: ToExchange | undefined;
    WalletWithdrawPage: ToExchange & { currentCoin: WalletBalance };
    WalletHistoryDetailPage: { tx_id: string };
    /** Tokens by their addresses. */
    WalletAccountSwapPage: { in_token?: string; out_token?: string } | undefined;
    WalletAccountRiskPage: { token_address: string };
    WalletCoinDetailPage: { token_address: string };
    /** A trader, a token, and perhaps one of their trades. */
    WalletDegenDetailPage: { maker: string; t: string; trade_id?: string };
    WalletUserMainPage: { wallet_address: string; default_avatar?: string; default_name?: string };
    /** Whom the user follows, or might. */
    WalletUserFollowListPage: { kind: FollowListKind } | undefined;
  }
}

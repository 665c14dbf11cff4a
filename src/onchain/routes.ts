import type { NavigatorScreenParams } from '@react-navigation/native';
import type { WalletToken } from './records/tokens';

/** Tabs of the on-chain wallet, called "Trelm" in names. The misspelled name stays, as links contain it. */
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

/**
 * `recommended` are suggested traders with good results, `kol` well-known ones. `friends`: accounts that the user follows on an
 * external network, if their wallets are known.
 */
export type FollowListKind = 'followed' | 'recommended' | 'kol' | 'friends';

/** Recipient of a transfer from the on-chain wallet. By default, the user enters an address. */
interface TransferRecipient {
  /**
   * Moves the token from the on-chain wallet ("Trelm") to the user's own account at the exchange, so no address is needed. On the
   * exchange's page `withdraw`, the parameter of this name means the opposite direction: from the exchange to the wallet.
   */
  isFromTrelm?: boolean;
  /** Initial content of the address field. Set by pages of the app only, never by links. */
  targetAddress?: string;
}

declare module '@/base/route/params' {
  interface RouteParams {
    TrelmMain: NavigatorScreenParams<TrelmTabParams> | undefined;
    WalletDepositPage: { walletAddress?: string } | undefined;
    WalletWithdrawSelectCoinPage: TransferRecipient | undefined;
    WalletWithdrawPage: TransferRecipient & { currentCoin: WalletToken };
    WalletHistoryDetailPage: { tx_id: string };
    /** Token addresses. */
    WalletAccountSwapPage: { in_token?: string; out_token?: string } | undefined;
    WalletAccountRiskPage: { token_address: string };
    WalletCoinDetailPage: { token_address: string };
    /** Addresses of trader and token, and optionally the id of a trade. */
    WalletDegenDetailPage: { maker: string; t: string; trade_id?: string };
    WalletUserMainPage: { wallet_address: string; default_avatar?: string; default_name?: string };
    /** Followed and suggested traders. */
    WalletUserFollowListPage: { kind: FollowListKind } | undefined;
  }
}

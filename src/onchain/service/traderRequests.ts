import { toRecordOrEmpty } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import {
  toActivity,
  toHolding,
  toShareContent,
  toTrader,
  toWalletUser,
  WalletActivityEventType,
} from '@/onchain/records/traders';
import {
  optionalAuthQuery,
  pagedQuery,
  requestPublicData,
  requestWithOptionalAuth,
} from '@/onchain/walletQueries';
import { toTradeOf } from './toTradeOf';

/** Public data of other wallets, whose trades the user can follow. Part of `WalletAccountService`. */
export const traderRequests = {
  getWalletUserInfo: (wallet_address: string) =>
    optionalAuthQuery('wallet_user', { wallet_address }, (response) =>
      toWalletUser({ ...response, wallet_address }),
    ),
  /** All tokens that the wallet has traded within 30 days, including those it has sold. */
  getWalletRecentPnlList: (wallet: string) =>
    pagedQuery(
      requestPublicData,
      `smartmoney/eth/balances/${wallet}`,
      { orderby: 'last_active_timestamp', direction: 'desc', tx30d: true },
      'holdings',
      toHolding,
    ),
  /** Without small balances. `tx30d`: only tokens that the wallet has traded within 30 days. */
  getWalletHoldingList: (wallet: string, { tx30d = true } = {}) =>
    pagedQuery(
      requestPublicData,
      `smartmoney/eth/balances/${wallet}`,
      { orderby: 'usd_value', direction: 'desc', holding: 1, hidesmall: true, tx30d },
      'holdings',
      toHolding,
    ),
  getWalletActivity: (wallet: string, token?: string) =>
    pagedQuery(
      requestPublicData,
      'wallet_activity',
      { wallet, token, type: Object.values(WalletActivityEventType) },
      'activities',
      toActivity,
    ),
  /** A trader's history with a token, optionally with one of their trades. */
  getDegenOperationDetail: (wallet: string, token_address: string, trade_id?: string) =>
    optionalAuthQuery(
      'trader_token',
      { wallet, token_address, trade_id },
      ({ maker_info, holding, trade }) => ({
        maker_info: toTrader({ ...toRecordOrEmpty(maker_info), wallet_address: wallet }),
        holding: toHolding({ ...toRecordOrEmpty(holding), token_address }),
        trade: isRecord(trade) ? toTradeOf(token_address)(trade) : undefined,
      }),
    ),
  getWalletOperationListByToken: (wallet: string, token_address: string) =>
    pagedQuery(
      requestWithOptionalAuth,
      'trader_token_activities',
      // `undefined` leaves out the default page size.
      { wallet, token_address, limit: undefined },
      'activities',
      toActivity,
    ),
  getWalletShareContent: (wallet: string, token_address: string) =>
    optionalAuthQuery('share_content', { wallet, token_address }, toShareContent),
};

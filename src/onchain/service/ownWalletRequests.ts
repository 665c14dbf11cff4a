import { SortMethod } from '@/market/selection/sorting';
import { type Data, toBoolean, toOptionalText } from '@/network/answer/fields';
import { completeSentRecord } from '@/onchain/operations/sentTransactions';
import { toBalance, toHistoryRecord, toManagedToken, toWalletInfo } from '@/onchain/records/ownWallet';
import { listIn, pagedQuery, requestAsUser, userQuery } from '@/onchain/walletQueries';
import { directionOf } from './directionOf';

/** Adds data that the app stored when it sent the transaction, as the server can omit it. */
const toOwnTransaction = (data: Data) => completeSentRecord(toHistoryRecord(data));

/** The user's own wallet: balances and transactions. Part of `WalletAccountService`. */
export const ownWalletRequests = {
  getWalletInfo: () => userQuery('wallet_info', {}, toWalletInfo),
  /** Whether the wallet was ever funded; if not, with a text and a suggestion for it. */
  getWalletDeposited: (wallet: string) =>
    userQuery('deposited', { wallet }, ({ deposited, intro, template }) => ({
      deposited: toBoolean(deposited),
      intro: toOptionalText(intro),
      /** Suggested way to fund the wallet. */
      template: template === 'transfer' ? ('transfer' as const) : ('deposit' as const),
    })),
  getAssetBalanceList: (
    orderby?: 'price' | 'value' | 'cost' | 'pnl',
    method?: SortMethod,
    include_zero = true,
  ) =>
    pagedQuery(
      requestAsUser,
      'balances',
      { include_zero, ...(orderby && { orderby, direction: directionOf(method) }) },
      'balances',
      toBalance,
    ),
  /** Balance of a token, in whole tokens. */
  getTokenBalanceInfo: (token_address: string) =>
    userQuery(
      'token_balance',
      { chain: 'eth', token_address },
      ({ balance }) => toOptionalText(balance) ?? 'NaN',
    ),
  getAssetHistoryList: () =>
    pagedQuery(requestAsUser, 'history', { include_pending: true }, 'history', toOwnTransaction),
  /** Finds a transaction by the server's id, or by the one that the app has sent. */
  getAssetHistoryDetail: (id: { tx_id: string } | { client_order_id: string }) =>
    userQuery('history_detail', { ...id }, (response) => toOwnTransaction({ ...response, ...id })),
  getManagedTokenList: () => userQuery('managed_tokens', {}, listIn('tokens', toManagedToken)),
};

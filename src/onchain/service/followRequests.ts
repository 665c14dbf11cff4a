import { toBoolean, toOptionalText, toRecordList } from '@/network/answer/fields';
import { toRankedToken } from '@/onchain/records/rankedTokens';
import { toTrader } from '@/onchain/records/traders';
import { listIn, userQuery } from '@/onchain/walletQueries';

/** Followed wallets and tokens, and the user's names for them: see `trader/follows`. Part of `WalletAccountService`. */
export const followRequests = {
  getUserFollowList: () => userQuery('follow_wallets', {}, listIn('wallets', toTrader)),
  getFollowedTokenList: () =>
    userQuery('follow_tokens', {}, (response) => ({
      /** The user follows no token yet, so these are suggestions. */
      is_recommended: toBoolean(response.is_recommended),
      followings: toRecordList(response.followings).map(toRankedToken),
    })),
  getWalletRenameList: () =>
    userQuery(
      'remark_wallets',
      {},
      listIn('remark_wallets', ({ wallet_address, remark }) => ({
        wallet_address: (toOptionalText(wallet_address) ?? '').toLowerCase(),
        remark: toOptionalText(remark) ?? '',
      })),
    ),
};

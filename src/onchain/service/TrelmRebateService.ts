/*
 * Describes rebate queries made for the user: three paged lists and one ranking, whose raw entries
 * are converted to records one by one.
 */
import { requireList } from '@/network/answer/fields';
import { toRebateClaim, toRebateRank, toRebateRecord, toRebateToken } from '@/onchain/records/rebates';
import { pagedQuery, requestAsUser, userQuery } from '@/onchain/walletQueries';

/** Rebates on swap fees. "Trelm" is the on-chain wallet. */
export const TrelmRebateService = {
  getUserTokenList: () => pagedQuery(requestAsUser, 'rebate_user_token', {}, 'list', toRebateToken),
  getHistoryList: (type: 'rebate' | 'cashback') =>
    pagedQuery(requestAsUser, 'rebate_history', { type }, 'list', toRebateRecord),
  claimHistoryList: () => pagedQuery(requestAsUser, 'rebate_claim_history', {}, 'list', toRebateClaim),
  // An entry without a rank gets its position counted from 1, so the third becomes 3. `??` keeps a
  // rank of 0.
  getRebateRankList: () =>
    userQuery('rebate_rank', {}, (response) =>
      requireList(response, 'rank_list').map((entry, index) =>
        toRebateRank({ ...entry, rank: entry.rank ?? index + 1 }),
      ),
    ),
};

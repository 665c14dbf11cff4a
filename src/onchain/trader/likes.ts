import { $st } from '@/base/texts/translate';
import { createSwitches } from '@/change/switches';
import { toast } from '@/component/toast/toast';
import { AuthType } from '@/network/request/AuthType';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import type { WalletTrade } from '@/onchain/records/traders';

/** Error code if the server rejects the like, such as one for an unknown trade. Not reported, as the user can't resolve it. */
const rejectedCode = '40012400';

const likes = createSwitches<string>({
  keyOf: (trade_id) => trade_id,
  request: (trade_id, user_like) =>
    Network.post({
      url: `${hosts().walletAccountHost}/wallet/v1/trade_like`,
      data: { trade_id, user_like },
      authType: AuthType.Access,
    }),
  onRejected: (error) => {
    if (errorCodeOf(error) !== rejectedCode) toast($st('onchain_error'));
    // The switch returns to the previous state.
    return false;
  },
});
const usePendingLikes = likes.use;

/** Whether the user likes a trade, and the number of likes. Changes are shown at once, and reverted if they fail. */
export const useWalletDegenLike = ({
  trade_id,
  user_like,
  like_count,
}: Pick<WalletTrade, 'trade_id' | 'user_like' | 'like_count'>) => {
  const isLike = usePendingLikes().get(trade_id) ?? user_like;
  const ownChange = Number(isLike) - Number(user_like);
  return {
    isLike,
    likeCount: Math.max(like_count + ownChange, 0),
    /** Requires a signed-in user. */
    onPressLike: () => void likes.set(trade_id, isLike, !isLike),
  };
};

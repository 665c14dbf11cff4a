import { $st } from '@/base/texts/translate';
import { createSwitches } from '@/change/switches';
import { toast } from '@/component/toast/toast';
import { hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { codeOf } from '@/network/request/codeOf';
import { Network } from '@/network/request/Network';
import type { WalletTrade } from '@/onchain/records/traders';

/** The service doesn't take this like, and there is nothing that its user could do. */
const rejected = '40012400';

const likes = createSwitches<string>({
  keyOf: (trade_id) => trade_id,
  request: (trade_id, user_like) =>
    Network.post({
      url: `${hosts().walletAccountHost}/wallet/v1/trade_like`,
      data: { trade_id, user_like },
      authType: AuthType.Access,
    }),
  onRefused: (error) => {
    if (codeOf(error) !== rejected) toast($st('onchain_error'));
    return false;
  },
});
const useWishes = likes.use;

/** Whether the user likes a trade, and how many do. Shown at once, and taken back where the service refuses. */
export const useWalletDegenLike = ({
  trade_id,
  user_like,
  like_count,
}: Pick<WalletTrade, 'trade_id' | 'user_like' | 'like_count'>) => {
  const isLike = useWishes().get(trade_id) ?? user_like;
  const own = Number(isLike) - Number(user_like);
  return {
    isLike,
    likeCount: Math.max(like_count + own, 0),
    /** For users only. */
    onPressLike: () => void likes.set(trade_id, isLike, !isLike),
  };
};

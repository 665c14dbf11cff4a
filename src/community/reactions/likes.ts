import { createSwitches } from '@/change/switches';
import { type Data, flag, toNumberOrZero } from '@/network/answer/fields';
import { isAlreadyDeleted, toastRejection } from './errorTexts';
import { requestLike, type Target } from './targets';

/** Whether the user likes something, and the number of likes, as stated in its record. */
export interface LikeState {
  isLiked: boolean;
  count: number;
}

export const likeStateOf = ({ is_like, like_count, like_num }: Data): LikeState => {
  const isLiked = flag().read(is_like);
  // If the server omits the count, it includes at least the user's own like.
  return { isLiked, count: Math.max(toNumberOrZero(like_count ?? like_num), Number(isLiked)) };
};

const keyOf = ({ kind, id }: Target) => `${kind}/${id}`;

const likes = createSwitches({
  keyOf,
  request: requestLike,
  onRejected: (error) => {
    // `true` keeps the new state without a message, as the liked text no longer exists.
    if (isAlreadyDeleted(error)) return true;
    toastRejection(error);
    return false;
  },
});
const usePendingLikes = likes.use;

/** Adjusts a record's values to the user's latest tap. */
const applyPendingLike = ({ isLiked, count }: LikeState, pending = isLiked): LikeState => ({
  isLiked: pending,
  count: pending === isLiked ? count : Math.max(count + (pending ? 1 : -1), 0),
});

/** `recorded`: values in the record. `onPressLike` sends the latest state. The caller must check that the user is signed in. */
export const useLike = (target: Target, recorded: LikeState) => {
  const { isLiked: isLike, count: likeCount } = applyPendingLike(
    recorded,
    usePendingLikes().get(keyOf(target)),
  );
  return { isLike, likeCount, onPressLike: () => void likes.set(target, isLike, !isLike) };
};

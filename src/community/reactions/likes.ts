import { createSwitches } from '@/change/switches';
import { type Data, flag, numberOf } from '@/network/answer/fields';
import { isGone, toastRefusal } from './errorTexts';
import { requestLike, type Target } from './targets';

/** Whether the user likes something, and how many do, as its record tells. */
export interface Liked {
  isLiked: boolean;
  count: number;
}

export const likedOf = ({ is_like, like_count, like_num }: Data): Liked => ({
  isLiked: flag().read(is_like),
  count: numberOf(like_count ?? like_num),
});

const keyOf = ({ kind, id }: Target) => `${kind}/${id}`;

const likes = createSwitches({
  keyOf,
  request: requestLike,
  onRefused: (error) => {
    if (isGone(error)) return true;
    toastRefusal(error);
    return false;
  },
});
const useWishes = likes.use;

/** What the record tells, with the user's own like as it is now. */
const withOwn = ({ isLiked, count }: Liked, wanted = isLiked): Liked => ({
  isLiked: wanted,
  count: wanted === isLiked ? count : Math.max(count + (wanted ? 1 : -1), 0),
});

/** `told`: as the record of the target says. `onPressLike` is for signed-in users, and gives what they want now. */
export const useLike = (target: Target, told: Liked) => {
  const { isLiked: isLike, count: likeCount } = withOwn(told, useWishes().get(keyOf(target)));
  return { isLike, likeCount, onPressLike: () => void likes.set(target, isLike, !isLike) };
};

import { firstValueFrom } from 'rxjs';
import { createLiveValue } from '@/base/store/liveValue';
import { getUserTurn, userChange$ } from '@/network/user/userChange';
import { type Data, flag, numberOf } from '@/trade_api/orders/fields';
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

/** What the user wants to like or not, where that was changed: lists that were read before, or are read again, show it. */
const changed = createLiveValue<ReadonlyMap<string, boolean>>(new Map());
const useChanged = changed.use;
const sending = new Set<string>();
userChange$.subscribe(() => {
  changed.set(new Map());
  sending.clear();
});

const keyOf = ({ kind, id }: Target) => `${kind}/${id}`;
const keep = (key: string, isLiked: boolean) => changed.set(new Map(changed.get()).set(key, isLiked));

/** What the record tells, with the user's own like as it is now. */
const withOwn = ({ isLiked, count }: Liked, wanted = isLiked): Liked => ({
  isLiked: wanted,
  count: wanted === isLiked ? count : Math.max(count + (wanted ? 1 : -1), 0),
});

/** Shown at once. However often it is pressed, the last wish reaches the server, one request at a time. */
const setLiked = async (target: Target, before: boolean, wish: boolean) => {
  const key = keyOf(target);
  keep(key, wish);
  if (sending.has(key)) return;
  sending.add(key);
  const turn = getUserTurn();
  const isOver = () => turn !== getUserTurn();
  let known = before;
  for (let wanted = wish; wanted !== known; wanted = changed.get().get(key) ?? known) {
    try {
      await firstValueFrom(requestLike(target, wanted));
    } catch (error) {
      if (isOver()) return;
      if (!isGone(error)) {
        keep(key, known);
        toastRefusal(error);
        break;
      }
    }
    if (isOver()) return;
    known = wanted;
  }
  sending.delete(key);
};

/** `told`: as the record of the target says. `onPressLike` is for signed-in users, and gives what they want now. */
export const useLike = (target: Target, told: Liked) => {
  const { isLiked: isLike, count: likeCount } = withOwn(told, useChanged().get(keyOf(target)));
  return { isLike, likeCount, onPressLike: () => void setLiked(target, isLike, !isLike) };
};

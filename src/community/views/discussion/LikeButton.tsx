import Heart from 'lucide-react-native/icons/heart';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { type LikeState, useLike } from '@/community/reactions/likes';
import type { Target } from '@/community/reactions/targets';
import { CountButton } from '@/community/views/CountButton';
import { withSignInCheck } from '@/community/views/withSignInCheck';

interface Props {
  target: Target;
  /** Values in the target's record. `useLike` adjusts them to the user's latest tap. */
  recorded: LikeState;
  /** Called on each tap with the requested state, also for guests. */
  onPress?: (isLiked: boolean) => void;
}

export const LikeButton = ({ target, recorded: recordedState, onPress }: Props) => {
  const st = useStr();
  const { accent, secondary } = useTheme();
  const { isLike, likeCount, onPressLike } = useLike(target, recordedState);
  const like = withSignInCheck(onPressLike);
  return (
    <CountButton
      count={likeCount}
      label={st(isLike ? 'community_unlike' : 'community_like', { count: likeCount })}
      icon={<Heart size={16} color={isLike ? accent : secondary} fill={isLike ? accent : 'none'} />}
      onPress={() => {
        onPress?.(!isLike);
        like();
      }}
    />
  );
};

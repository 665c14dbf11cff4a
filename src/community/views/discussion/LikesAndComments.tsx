import MessageCircle from 'lucide-react-native/icons/message-circle';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Comment } from '@/community/reactions/comments';
import type { LikeState } from '@/community/reactions/likes';
import type { Topic } from '@/community/reactions/targets';
import { CountButton } from '@/community/views/CountButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CommentRow } from './CommentRow';
import { Comments } from './Comments';
import { LikeButton } from './LikeButton';
import { openCommentSheet } from './openCommentSheet';
import { WriteButton } from './WriteButton';

interface Props {
  topic: Topic;
  liked: LikeState;
  /** Number of comments. */
  count: number;
  /** The newest comments, if they were loaded with the post. Shown before the user opens all comments. */
  first?: readonly Comment[];
  /** Author of the post, whose comments are marked. */
  authorId?: string;
  /** The topic doesn't accept comments. */
  isClosed?: boolean;
  /** Called on each tap on the like button with the requested state, for analytics. The button sends the like itself. */
  onLike?: (isLiked: boolean) => void;
}

/** Likes and comments on something. The comments expand in place. */
export const LikesAndComments = ({
  topic,
  liked,
  count,
  first: initialComments,
  authorId,
  isClosed = false,
  onLike,
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [isOpen, setOpen] = useState(false);
  // `undefined`: a new comment, not a reply to one.
  const write = () => openCommentSheet(topic, undefined, () => setOpen(true));
  const commentProps = { topic, authorId, isClosed };
  const isShown = isOpen || Boolean(initialComments?.length);
  return (
    <View>
      <View style={style.line}>
        <LikeButton target={topic} recorded={liked} onPress={onLike} />
        {(count > 0 || !isClosed) && (
          <CountButton
            count={count}
            label={count ? st('community_comments', { count }) : st('community_write')}
            isExpanded={count ? isOpen : undefined}
            icon={<MessageCircle size={16} color={secondary} />}
            // Without comments, the user writes the first one.
            onPress={() => (count || isOpen ? setOpen(!isOpen) : write())}
          />
        )}
      </View>
      {isShown && (
        <View style={style.card}>
          {isOpen ? (
            <Comments {...commentProps} />
          ) : (
            initialComments?.map((comment) => (
              <CommentRow key={comment.id} {...commentProps} comment={comment} />
            ))
          )}
          {!isOpen && count > (initialComments?.length ?? 0) && (
            <TouchableOpacity onPress={() => setOpen(true)} style={style.more}>
              <Text style={style.moreText}>{st('fs_property_structured_see_more')}</Text>
            </TouchableOpacity>
          )}
          {isOpen && !isClosed && <WriteButton text={st('community_write')} onPress={write} />}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  // Compensates for the buttons, which are higher than they look.
  line: { flexDirection: 'row', gap: 16, marginBottom: -12 },
  card: { marginTop: 12, padding: 12, gap: 8, borderRadius: corner.card, backgroundColor: t.bgSub },
  more: { minHeight: 44, justifyContent: 'center' },
  moreText: { ...font.body, fontWeight: '600', color: t.accent },
}));

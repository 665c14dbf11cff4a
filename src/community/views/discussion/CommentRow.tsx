import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Comment } from '@/community/reactions/comments';
import type { Topic } from '@/community/reactions/targets';
import { UserText } from '@/community/views/text/UserText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LikeButton } from './LikeButton';
import { openCommentSheet } from './openCommentSheet';

interface Props {
  /** What the comment is about: a community post, or an entry below a published bot. */
  topic: Topic;
  comment: Comment;
  /** Author of the commented post. */
  authorId?: string;
  /** The topic doesn't accept comments. */
  isClosed?: boolean;
}

/** A comment with buttons to like it and to reply. */
export const CommentRow = ({ topic, comment, authorId, isClosed = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { id, author, liked, ...textProps } = comment;
  const target = { kind: 'comment', id } as const;
  return (
    <UserText
      {...textProps}
      target={target}
      author={author}
      hasAuthorTag={authorId !== undefined && author.id === authorId}
      size={24}
    >
      <View style={style.line}>
        <LikeButton target={target} recorded={liked} />
        {!isClosed && (
          <TouchableOpacity onPress={() => openCommentSheet(topic, comment)} style={style.answer}>
            <Text style={style.answerText}>{st('community_answer')}</Text>
          </TouchableOpacity>
        )}
      </View>
    </UserText>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  answer: { minHeight: 44, justifyContent: 'center' },
  answerText: { ...font.label, fontWeight: '600', color: t.secondary },
}));

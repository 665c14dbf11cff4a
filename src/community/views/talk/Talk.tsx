/*
 * Shows a row with the like and comment buttons and, below it, a card with comments. The state
 * `isOpen` switches the card between the comments passed in as `first` and the full list, which
 * `Comments` gets by itself once it is mounted. Writing goes through `writeOn`, which receives a
 * callback that opens the full list.
 */
import MessageCircle from 'lucide-react-native/icons/message-circle';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Comment } from '@/community/reactions/comments';
import type { Liked } from '@/community/reactions/likes';
import type { Topic } from '@/community/reactions/targets';
import { CountButton } from '@/community/views/CountButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CommentRow } from './CommentRow';
import { Comments } from './Comments';
import { LikeButton } from './LikeButton';
import { WriteField } from './WriteField';
import { writeOn } from './writeOn';

interface Props {
  topic: Topic;
  liked: Liked;
  /** How many comments there are. */
  count: number;
  /** The newest comments, where they came along: they are shown at once. */
  first?: readonly Comment[];
  authorId?: string;
  /**
   * Removes the field for writing, and also the comment button if there is nothing to read.
   */
  isClosed?: boolean;
  /** Hears of each press on the heart, with what it asks for. */
  onLike?: (isLiked: boolean) => void;
}

/** What others think of something: their likes, and their comments, which open where they stand. */
export const Talk = ({ topic, liked, count, first, authorId, isClosed = false, onLike }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [isOpen, setOpen] = useState(false);
  // Without the callback, a topic with no comments would keep its card hidden, as `first` has
  // nothing to show there.
  const write = () => writeOn(topic, undefined, () => setOpen(true));
  const about = { topic, authorId, isClosed };
  // An empty `first` counts as missing, so no empty card is drawn. If `first` has comments, the
  // card stays when the list is closed and returns to showing them.
  const isShown = isOpen || Boolean(first?.length);
  // With comments, the button opens and closes the list; with a count of 0 and a closed list, it
  // starts writing instead, so `isExpanded` is left undefined. The button for more appears if
  // `count` exceeds what is shown: with 5 comments and 2 in `first`, but not with 2 and 2.
  return (
    <View>
      <View style={style.line}>
        <LikeButton target={topic} told={liked} onPress={onLike} />
        {(count > 0 || !isClosed) && (
          <CountButton
            count={count}
            label={count ? st('community_comments', { count }) : st('community_write')}
            isExpanded={count ? isOpen : undefined}
            icon={<MessageCircle size={16} color={secondary} />}
            onPress={() => (count || isOpen ? setOpen(!isOpen) : write())}
          />
        )}
      </View>
      {isShown && (
        <View style={style.card}>
          {isOpen ? (
            <Comments {...about} />
          ) : (
            first?.map((comment) => <CommentRow key={comment.id} {...about} comment={comment} />)
          )}
          {!isOpen && count > (first?.length ?? 0) && (
            <TouchableOpacity onPress={() => setOpen(true)} style={style.more}>
              <Text style={style.moreText}>{st('fs_property_structured_see_more')}</Text>
            </TouchableOpacity>
          )}
          {isOpen && !isClosed && <WriteField text={st('community_write')} onPress={write} />}
        </View>
      )}
    </View>
  );
};

/**
 * The -12 below the buttons and the 12 above the card cancel out, so the card starts right where
 * the box of the buttons ends. Change both together.
 */
const styles = createStyles((t) => ({
  // Buttons are higher than what is seen of them.
  line: { flexDirection: 'row', gap: 16, marginBottom: -12 },
  card: { marginTop: 12, padding: 12, gap: 8, borderRadius: corner.card, backgroundColor: t.bgSub },
  more: { minHeight: 44, justifyContent: 'center' },
  moreText: { ...font.body, fontWeight: '600', color: t.accent },
}));

import MessageCircle from 'lucide-react-native/icons/message-circle';
import type { ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { copyDualAutoOrder } from '@/community/posts/copying';
import { contentTypeOf, type Post } from '@/community/posts/post';
import { CountButton } from '@/community/views/CountButton';
import { LikeButton } from '@/community/views/discussion/LikeButton';
import { Pictures } from '@/community/views/text/Pictures';
import { UserText } from '@/community/views/text/UserText';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { lazyView } from '@/component/loading/lazyView';
import { ActivityImage } from './ActivityImage';
import { AttachedOffer } from './AttachedOffer';
import { PostPicture } from './PostPicture';
import { SharedLink } from './SharedLink';
import { SignalRow } from './SignalRow';

const BotSkeleton = () => <View style={useStyle(styles).skeleton} />;

const { View: AttachedBot } = lazyView(
  async () => {
    const [view] = await Promise.all([import('@/bot/screens/published/AttachedBot'), loadTexts('bot')]);
    return view.AttachedBot;
  },
  { name: 'attached bot', fallback: <BotSkeleton /> },
);

interface Props {
  post: Post;
  /** The post is shown on its own page, above its comments. The page has the like button itself. */
  isOnOwnPage?: boolean;
  /** Replaces the attached bot if the caller already has its data. */
  bot?: ReactNode;
  /** Called on each tap on the like button. */
  onLike?: (isLiked: boolean) => void;
}

/** A post with its pictures and attachments. */
export const PostCard = ({ post, isOnOwnPage = false, bot: botView, onLike }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const {
    topic,
    author,
    time,
    title,
    text,
    pictures,
    liked,
    commentCount,
    areCommentsDisabled,
    attached,
    signal,
  } = post;
  // `dualBot` repeats dual investments, `dualOrder` is a single one.
  const { bot, dualBot, dualOrder, activity, link } = attached;
  const hasParts = signal !== undefined || pictures.length > 0 || Object.keys(attached).length > 0;
  const open = () =>
    navigate('IdeaDetailPage', {
      // "feed": the post is an entry below a published bot. The page for posts calls this type "order_feed".
      type: topic.kind === 'feed' ? 'order_feed' : contentTypeOf(post),
      contentId: topic.id,
      post,
    });
  const content = (
    <UserText
      target={topic}
      author={author}
      time={time}
      title={title}
      // Lists show the first note of a signal, its page the latest one.
      text={isOnOwnPage && signal ? signal.lastNote : text}
      isWhole={isOnOwnPage}
      size={36}
    >
      <View style={hasParts && style.parts}>
        {pictures.length === 1 && pictures[0] ? (
          <PostPicture url={pictures[0]} isOnOwnPage={isOnOwnPage} />
        ) : (
          <Pictures urls={pictures} />
        )}
        {signal && <SignalRow signal={signal} />}
        {botView ?? (bot && <AttachedBot bot={bot} feedId={topic.kind === 'feed' ? topic.id : undefined} />)}
        {dualBot && <AttachedBot bot={dualBot} onCopy={withSignInCheck(() => copyDualAutoOrder(dualBot))} />}
        {dualOrder && <AttachedOffer offer={dualOrder} />}
        {activity && <ActivityImage activity={activity} isOnOwnPage={isOnOwnPage} />}
        {link && <SharedLink link={link} />}
      </View>
      {!isOnOwnPage && (
        <View style={style.reactions}>
          <LikeButton target={topic} recorded={liked} onPress={onLike} />
          {(commentCount > 0 || !areCommentsDisabled) && (
            <CountButton
              count={commentCount}
              label={commentCount ? st('community_comments', { count: commentCount }) : st('community_write')}
              icon={<MessageCircle size={16} color={secondary} />}
              onPress={open}
            />
          )}
        </View>
      )}
    </UserText>
  );
  if (isOnOwnPage) return <View style={[style.card, style.whole]}>{content}</View>;
  return (
    // Makes the whole card tappable. Hidden from screen readers, which can use the button for comments.
    <Pressable accessible={false} tabIndex={-1} onPress={open} style={style.card}>
      {content}
    </Pressable>
  );
};

const styles = createStyles((t) => ({
  skeleton: { height: 132, borderRadius: corner.card, backgroundColor: t.fill },
  card: { paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 },
  whole: { paddingBottom: 16 },
  parts: { gap: 12, paddingTop: 12 },
  reactions: { flexDirection: 'row', gap: 16 },
}));

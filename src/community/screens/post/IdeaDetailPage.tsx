/*
 * Shows one post, found by the `type` and `contentId` of the route, with its comments and a footer
 * for commenting and liking. The page component works out who may load what, runs the query and
 * picks between the post, loading or error, a sign-in prompt and a notice that the post is gone.
 * `PostWithComments` only draws the post it is given and keeps view state, namely the chosen tab
 * and the refresh flag. New data reaches it through the query, after a pull to refresh or a change
 * in the community.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { usePageActive } from '@/base/activity/usePageActive';
import { useParams } from '@/base/route/useParams';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotReference } from '@/bot/published/publishedBot';
import { reportLike } from '@/bot/published/reportLike';
import { useRefetchAfterChange } from '@/change/busy';
import { useFetchPermissionInfo } from '@/community/moderation';
import { botEntryPost } from '@/community/posts/botEntryPost';
import { isContentType, type Post } from '@/community/posts/post';
import { feedContentItem } from '@/community/posts/postRequests';
import { isAlreadyDeleted } from '@/community/reactions/errorTexts';
import { Comments } from '@/community/views/discussion/Comments';
import { LikeButton } from '@/community/views/discussion/LikeButton';
import { openCommentSheet } from '@/community/views/discussion/openCommentSheet';
import { WriteButton } from '@/community/views/discussion/WriteButton';
import { PostCard } from '@/community/views/post/PostCard';
import { postPoster } from '@/community/views/post/postPoster';
import { PromotedBot } from '@/community/views/post/PromotedBot';
import { ShareButton } from '@/component/button/ShareButton';
import { HorizontalDivider } from '@/component/layout/lines';
import { pullToRefresh } from '@/component/list/RefreshControl';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { lazyView } from '@/component/loading/lazyView';
import { LoadingView } from '@/component/loading/LoadingView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { openPoster } from '@/share/openPoster';

/**
 * Rendered only on the actions tab of a bot's entry, so posts of the community don't need this
 * part of the bot code.
 */
const { View: ActionsBelowPost } = lazyView(
  async () => {
    // The component is returned only when both its code and the 'bot' texts are there, so it can't
    // render without its texts. The destructuring keeps the module and ignores the result of
    // `loadTexts`.
    const [actions] = await Promise.all([
      import('@/bot/screens/published/sections/actions'),
      loadTexts('bot'),
    ]);
    return actions.ActionsBelowPost;
  },
  { name: 'bot actions', fallback: <LoadingView size={24} style={{ paddingVertical: 32 }} /> },
);

interface Props {
  post: Post;
  /** Only for entries from a bot's feed: adds a tab with all actions of this bot. */
  bot?: BotReference;
  /**
   * The refresh indicator stays until the returned promise settles, so it should cover the whole
   * reload.
   */
  onRefresh: () => Promise<unknown>;
}

const PostWithComments = ({ post, bot, onRefresh }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Changes only if `bot` is given, as the pills aren't rendered without it. For other posts it
  // stays at 'comments'.
  const [tab, setTab] = useState<'comments' | 'actions'>('comments');
  const [isRefreshing, setRefreshing] = useState(false);
  const { refreshControl, refreshButton } = pullToRefresh({
    isRefreshing,
    onRefresh: () => {
      setRefreshing(true);
      // `finally` also runs after a failed refresh; otherwise the indicator would go on spinning.
      void onRefresh().finally(() => setRefreshing(false));
    },
  });
  const { topic, author, liked, commentCount, areCommentsDisabled } = post;
  // A count of 0 gives the plain heading without a number, just like a missing count.
  const title = commentCount ? st('community_comments', { count: commentCount }) : st('post_comments');
  return (
    <>
      <ScrollView refreshControl={refreshControl} style={style.page} contentContainerStyle={style.content}>
        {refreshButton}
        <PostCard post={post} isOnOwnPage />
        <HorizontalDivider />
        {bot && (
          <ChoicePills
            choices={[
              { key: 'comments', title },
              { key: 'actions', title: st('published_actions') },
            ]}
            chosen={tab}
            onChoose={setTab}
          />
        )}
        {bot && tab === 'actions' ? (
          <ActionsBelowPost bot={bot} />
        ) : (
          <View style={style.comments}>
            {!bot && (
              <Text role="heading" style={style.title}>
                {title}
              </Text>
            )}
            <Comments topic={topic} authorId={author.id} isClosed={areCommentsDisabled} />
          </View>
        )}
        <PromotedBot />
      </ScrollView>
      <PageFooter style={style.foot}>
        {areCommentsDisabled ? (
          <Text style={style.closed}>{st('post_closed')}</Text>
        ) : (
          <WriteButton
            text={st('feed_comment_input_default_placeholder')}
            onPress={() => {
              // Switch to the tab that will show the new comment.
              setTab('comments');
              openCommentSheet(topic);
            }}
          />
        )}
        <LikeButton
          target={topic}
          recorded={liked}
          // Reports the tap to analytics. The button itself sends the like.
          onPress={bot && reportLike(bot, topic.id)}
        />
      </PageFooter>
    </>
  );
};

/**
 * Page of a single post with all comments. Besides posts and signals of the community, it shows entries from the feed of a
 * published bot (`order_feed`): its actions, and posts about it.
 */
export default function IdeaDetailPage() {
  const st = useStr();
  const style = useStyle(styles);
  // Loads whether the user is a moderator.
  useFetchPermissionInfo();
  // Goes into `enabled` below, so the page doesn't start loading while it is inactive.
  const isVisible = usePageActive();
  // The params as a whole and each of their fields can be missing. With an empty `contentId`, both
  // `canLoad` and `requiresSignIn` are false, so without an initial post the page ends at the
  // notice that the post is gone.
  const { type, contentId = '', post: initialPost } = useParams('IdeaDetailPage') ?? {};
  const isBotEntry = type === 'order_feed';
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  const isGuest = !userId;
  // Everybody can load entries from the feeds of bots, but only signed-in users can load posts of the community.
  const isCommunityPost = isContentType(type);
  // For a guest, this is true for an `order_feed` entry with an id. For a community post it is
  // false, and `requiresSignIn` is true instead.
  const canLoad = contentId !== '' && (isBotEntry || (isCommunityPost && !isGuest));
  const requiresSignIn = contentId !== '' && isCommunityPost && isGuest;
  const { data, error, refetch } = useQuery({
    // Links can contain an unknown type. `canLoad` is false then, so 'kol_content_info' is never requested for it.
    ...(isBotEntry
      ? botEntryPost(contentId)
      : feedContentItem(isCommunityPost ? type : 'kol_content_info', contentId)),
    enabled: isVisible && canLoad,
  });
  // `canLoad` is checked again because this calls `refetch` directly. A change elsewhere must not
  // make the page request a post that this user can't load.
  useRefetchAfterChange('community/', () => {
    if (canLoad) void refetch();
  });
  const isDeleted = isAlreadyDeleted(error);
  // A deleted post disappears even if older data or the post from the route is still at hand.
  // Otherwise loaded data takes precedence, and the route's post fills the time until the query
  // has answered.
  const post = isDeleted ? undefined : (data ?? initialPost);
  // The order of the checks matters. A post at hand comes first, so a failed reload doesn't
  // replace it with an error, and a guest who arrives with a post from the route sees it although
  // `canLoad` is false.
  const content = () => {
    if (post)
      return (
        <PostWithComments
          post={post}
          bot={isBotEntry ? post.attached.bot : undefined}
          onRefresh={() => queries.refresh(['community'])}
        />
      );
    // No error yet means that the post is still loading. A deleted post is left out because a
    // retry couldn't bring it back; it falls through to the notice at the end.
    if (canLoad && !isDeleted)
      return <PageLoadingOrError isLoading={!error} error={error} onRetry={refetch} />;
    // Until the account is loaded, a signed-in user looks like a guest.
    if (requiresSignIn && !isInitialized)
      return <PageLoadingOrError isLoading error={error} onRetry={refetch} />;
    // Reached only once the account is initialized, so the user really is signed out.
    if (requiresSignIn) return <SignInUpView text={st('identity_signed_out')} style={style.none} />;
    // What remains are deleted posts, missing ids and types that the page doesn't know.
    return <EmptyComponent drawing="sheet" text={st('post_gone')} style={style.none} />;
  };
  // The header stays in place whatever the content is. Sharing needs the post for its poster, so
  // the button appears only together with one.
  return (
    <View style={style.page}>
      <PageHeader
        title={st(isBotEntry ? 'copy_post_detail_title' : 'post_title')}
        end={post && <ShareButton onPress={() => openPoster(postPoster(post))} />}
      />
      {content()}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingBottom: 24 },
  comments: { padding: 16, gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  closed: { flex: 1, ...font.body, color: t.secondary },
  none: { paddingTop: 96, paddingHorizontal: 16 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 16 },
}));

/*
 * Shows one feed of posts at a time, picked with a row of pills under the page header. The chosen
 * kind lives in the page component and is passed down to the feed, which loads that kind and adds
 * a language button for announcements or a hint for an empty follow list. The button in that hint
 * calls back up to the page and switches it to the recommended feed. Guests get a sign-in view in
 * place of the follow feed.
 */
import PenLine from 'lucide-react-native/icons/pen-line';
import { useState } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { type PostFeedKind, useFeedContentListData } from '@/community/posts/postRequests';
import { Posts } from '@/community/views/post/Posts';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageHeader } from '@/component/page/PageHeader';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { NoticeLanguageButton } from './NoticeLanguageButton';

/**
 * Mounted anew for each kind, so the request, header and empty state below belong to one kind for
 * the whole life of the component.
 */
const Feed = ({ kind, onDiscover }: { kind: PostFeedKind; onDiscover: () => void }) => {
  const st = useStr();
  // The request hook is also told whether the page is active, which changes as the user leaves and
  // returns.
  const posts = useFeedContentListData(kind, usePageActive());
  const noneFollowed = {
    text: st('posts_none_followed'),
    buttonText: st('posts_none_discover'),
    onPress: onDiscover,
  };
  return (
    <Posts
      posts={posts}
      header={kind === 'notice' ? <NoticeLanguageButton /> : undefined}
      emptyState={kind === 'follow' ? noneFollowed : undefined}
    />
  );
};

/** Feeds of posts: recommended, from followed users, and announcements. */
export default function PostsPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isGuest = !useAccountInfoUserId();
  // Held here and not in the feed, because both the pills and the discover button of the empty
  // follow feed must change it.
  const [kind, setKind] = useState<PostFeedKind>('find');
  return (
    <View style={style.page}>
      <PageHeader
        title={st('posts_title')}
        end={
          <TouchableOpacity
            aria-label={st('posts_write')}
            onPress={withSignInCheck(() => navigate('ContentPostPage'))}
            style={style.write}
          >
            <PenLine size={20} color={accent} />
          </TouchableOpacity>
        }
      />
      <ChoicePills
        choices={[
          { key: 'find', title: st('posts_find') },
          { key: 'follow', title: st('posts_follow') },
          { key: 'notice', title: st('posts_notice') },
        ]}
        chosen={kind}
        onChoose={setKind}
      />
      {kind === 'follow' && isGuest ? (
        <SignInUpView text={st('identity_signed_out')} style={style.guest} />
      ) : (
        // The key lets each list start at its top.
        <Feed key={kind} kind={kind} onDiscover={() => setKind('find')} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  write: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  guest: { paddingTop: 64, paddingHorizontal: 16 },
}));

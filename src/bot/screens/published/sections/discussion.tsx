import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type FeedEntry, useFeed } from '@/bot/published/actions';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { sayBelow } from '@/bot/published/sayBelow';
import { LatestRows } from '@/bot/screens/detail/records/LatestRows';
import { useFetchPermissionInfo } from '@/community/moderation';
import { forUsers } from '@/community/views/forUsers';
import { openWriting } from '@/community/views/talk/openWriting';
import { WriteField } from '@/community/views/talk/WriteField';
import { Pictures } from '@/community/views/text/Pictures';
import { WrittenText } from '@/community/views/text/WrittenText';
import { PagedList } from '@/component/list/PagedList';
import { EntryTalk } from './EntryTalk';
import { Section, usePartOfPage } from './Section';

interface Props {
  bot: PublishedBot;
}

/** A comment about a published bot, with its replies. */
const OrderCommentFeedView = ({ bot, entry }: Props & { entry: FeedEntry }) => {
  const style = useStyle(styles);
  const { topic, author, time, text, pictures } = entry;
  return (
    <View style={style.row}>
      <WrittenText target={topic} author={author} isAuthor={author.id === bot.owner} time={time} text={text}>
        <Pictures urls={pictures} />
        <EntryTalk bot={bot} entry={entry} />
      </WrittenText>
    </View>
  );
};

const WriteComment = ({ bot }: Props) => {
  const st = useStr();
  const write = forUsers(() =>
    openWriting({
      title: st('published_say'),
      label: st('feed_comment_input_default_placeholder'),
      send: (text) => sayBelow(bot, text),
    }),
  );
  return (
    <View style={useStyle(styles).say}>
      <WriteField text={st('published_say')} onPress={write} />
    </View>
  );
};

/** Latest comments about a published bot. */
export const BotFeedDetailDiscuss = ({ bot }: Props) => {
  const st = useStr();
  const { pages, total } = useFeed('discussion', bot, usePageActive());
  const title = total ? st('published_discussion_count', { count: total }) : st('published_discussion');
  return (
    <Section bot={bot} title={title} list="discussion">
      <WriteComment bot={bot} />
      <LatestRows pages={pages} {...usePartOfPage(bot, 'discussion', st('comment_no_data_tips'))}>
        {(entry) => <OrderCommentFeedView key={entry.id} bot={bot} entry={entry} />}
      </LatestRows>
    </Section>
  );
};

/** Complete list of comments. */
export const WholeDiscussion = ({ bot }: Props) => {
  const st = useStr();
  useFetchPermissionInfo();
  return (
    <PagedList
      list={useFeed('discussion', bot, usePageActive()).pages}
      keyExtractor={({ id }) => id}
      // The key resets the state of recycled rows.
      renderItem={({ item }) => <OrderCommentFeedView key={item.id} bot={bot} entry={item} />}
      header={<WriteComment bot={bot} />}
      none={st('comment_no_data_tips')}
    />
  );
};

const styles = createStyles((t) => ({
  row: { paddingHorizontal: 16, paddingVertical: 12, borderBottomWidth: 1, borderColor: t.divider },
  say: { paddingHorizontal: 16, paddingTop: 12, flexDirection: 'row' },
}));

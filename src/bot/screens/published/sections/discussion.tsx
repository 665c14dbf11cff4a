/*
 * Shows the comments on a published bot, either as a section with the latest ones or as a complete
 * list. Both read the same feed, draw its entries with the same row and offer a button for writing
 * above them. A new comment goes from the write sheet to `postComment`. Nothing here adds it to
 * the rows directly, so it appears when the feed delivers it.
 */
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type BotFeedEntry, useFeed } from '@/bot/published/actions';
import { postComment } from '@/bot/published/postComment';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { LatestRows } from '@/bot/screens/detail/records/LatestRows';
import { useFetchPermissionInfo } from '@/community/moderation';
import { openWriteSheet } from '@/community/views/discussion/openWriteSheet';
import { WriteButton } from '@/community/views/discussion/WriteButton';
import { Pictures } from '@/community/views/text/Pictures';
import { UserText } from '@/community/views/text/UserText';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { PagedList } from '@/component/list/PagedList';
import { EntryDiscussion } from './EntryDiscussion';
import { Section, useLatestRowsOptions } from './Section';

interface Props {
  bot: PublishedBot;
}

/** A comment about a published bot, with its replies. */
const OrderCommentFeedView = ({ bot, entry }: Props & { entry: BotFeedEntry }) => {
  const style = useStyle(styles);
  const { topic, author, time, text, pictures } = entry;
  // The tag marks comments written by the bot's owner, found by comparing the ids. Pictures and
  // replies are children of the text, so they belong to the same entry.
  return (
    <View style={style.row}>
      <UserText target={topic} author={author} hasAuthorTag={author.id === bot.owner} time={time} text={text}>
        <Pictures urls={pictures} />
        <EntryDiscussion bot={bot} entry={entry} />
      </UserText>
    </View>
  );
};

const WriteComment = ({ bot }: Props) => {
  const st = useStr();
  // The sheet opens through the sign-in check, so that a visitor isn't asked to write first and
  // sign in afterwards.
  const write = withSignInCheck(() =>
    openWriteSheet({
      title: st('published_say'),
      label: st('feed_comment_input_default_placeholder'),
      // Returns the result of `postComment` to the sheet, which can then keep the text if the
      // request is rejected. Without the `about` option, the post isn't tied to an action.
      send: (text) => postComment(bot, text),
    }),
  );
  return (
    <View style={useStyle(styles).say}>
      <WriteButton text={st('published_say')} onPress={write} />
    </View>
  );
};

/** Latest comments about a published bot. */
export const BotFeedDetailDiscuss = ({ bot }: Props) => {
  const st = useStr();
  const { pages, total } = useFeed('discussion', bot, usePageActive());
  // A total of 3 gives the title with the count. Both 0 and a total that isn't known yet give the
  // title without one.
  const title = total ? st('published_discussion_count', { count: total }) : st('published_discussion');
  // The options are passed as props here. Their list name has to match that of the section,
  // because it decides which complete list the link opens.
  return (
    <Section bot={bot} title={title} list="discussion">
      <WriteComment bot={bot} />
      <LatestRows pages={pages} {...useLatestRowsOptions(bot, 'discussion', st('comment_no_data_tips'))}>
        {(entry) => <OrderCommentFeedView key={entry.id} bot={bot} entry={entry} />}
      </LatestRows>
    </Section>
  );
};

/** Complete list of comments. */
export const AllComments = ({ bot }: Props) => {
  const st = useStr();
  // Moderators can delete comments. On the bot's page, its menu loads these rights.
  useFetchPermissionInfo();
  // Needs no heading of its own, since the page around it shows the title.
  return (
    <PagedList
      list={useFeed('discussion', bot, usePageActive()).pages}
      keyExtractor={({ id }) => id}
      // The key resets the state of recycled rows.
      renderItem={({ item }) => <OrderCommentFeedView key={item.id} bot={bot} entry={item} />}
      header={<WriteComment bot={bot} />}
      emptyState={st('comment_no_data_tips')}
    />
  );
};

/**
 * The row direction in `say` keeps the button from being stretched to the full width, as a column
 * would do by default.
 */
const styles = createStyles((t) => ({
  row: { paddingHorizontal: 16, paddingVertical: 12, borderBottomWidth: 1, borderColor: t.divider },
  say: { paddingHorizontal: 16, paddingTop: 12, flexDirection: 'row' },
}));

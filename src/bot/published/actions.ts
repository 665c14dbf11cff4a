import { useMemo } from 'react';
import { map, type Observable } from 'rxjs';
import { useRefetchAfterChange } from '@/change/busy';
import { type Person, toPerson } from '@/community/people/person';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { type Comment, toComment } from '@/community/reactions/comments';
import { type Liked, likedOf } from '@/community/reactions/likes';
import type { Topic } from '@/community/reactions/targets';
import { usePaged } from '@/component/list/usePagedList';
import {
  count,
  cursor,
  type Data,
  dataOf,
  defineRecord,
  idOf,
  list,
  numberOf,
  recordsOf,
  textOf,
  timeOf,
  toNumberOrNaN,
} from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { usePages } from '@/network/query/useQuery';
import { askWithOptionalAuth, type Fields, given, hosts, question } from '@/network/request/ask';
import { type Named, publishedKey } from './publishedBot';

/** Something that was done with a published bot, by its leader or by somebody who copies it, or was said about it. */
export interface FeedEntry {
  id: string;
  /** It, for those who like it, comment on it or delete it. */
  topic: Topic;
  /** `create`: the bot was published; `open`, `close`, `invest_in`: money came or went. Nothing where only something was said. */
  action: string;
  /** Milliseconds. */
  time: number;
  /** Nothing where no money has moved. */
  amount?: string;
  coin: string;
  /** More than people usually put in. */
  isLarge: boolean;
  /** Its amount is told to the cent. */
  isInCents: boolean;
  author: Person;
  /** What its author says. */
  text: string;
  pictures: string[];
  liked: Liked;
  commentCount: number;
  /** The newest comments, where they were asked for. */
  comments: Comment[];
  /** Nobody may comment. */
  isClosed: boolean;
}

export const toEntry = (item: Data): FeedEntry => {
  const amount = toNumberOrNaN(item.investment_amount);
  const large = toNumberOrNaN(item.large_amount_threshold);
  const id = idOf(item.feed_id) ?? '';
  return {
    id,
    topic: { kind: 'feed', id, type: textOf(item.obj_type) },
    action: textOf(item.action) ?? '',
    time: timeOf(item.create_time) || timeOf(item.timestamp),
    amount: amount > 0 ? textOf(item.investment_amount) : undefined,
    coin: textOf(item.investment_token) ?? '',
    isLarge: large > 0 && amount > large,
    isInCents: item.action === 'invest_in' && large > 0,
    author: toPerson(item, item.user_id),
    text: textOf(item.content) ?? '',
    pictures: trustedImageUrls(item.images),
    liked: likedOf(item),
    commentCount: numberOf(item.comment_count),
    comments: recordsOf(item.comment_list).map(toComment),
    isClosed: item.comment_status !== 'enable',
  };
};

const lists = {
  /** What has been done. */
  actions: { path: 'order_feed_list', query: {} },
  /** What has been said, with the first answers. */
  discussion: { path: 'order_discuss_list', query: { need_comment_list: true } },
};

const askFeed = (name: keyof typeof lists, { id }: Named, more: Fields = {}) =>
  askWithOptionalAuth(`${hosts().kolFApi}/${lists[name].path}`, {
    hm_order_id: id,
    ...lists[name].query,
    ...given(more),
  }).pipe(
    map(
      defineRecord({
        rows: list(toEntry, 'list'),
        total: count(),
        next: cursor('next_page_token'),
      }),
    ),
  );

/** What stands below a published bot, the latest first, and how much there is of it. */
export const useFeed = (name: keyof typeof lists, bot: Named, isVisible: boolean) => {
  const pages = usePages({
    key: [...publishedKey(bot), name],
    ask: (page_token: string | undefined) => askFeed(name, bot, { page_token }),
    firstMark: undefined,
    nextMark: ({ next }) => next,
    enabled: isVisible,
  });
  const { data, refetch } = pages;
  // Others read how many comments there are.
  useRefetchAfterChange('community/', () => void refetch());
  const entries = useMemo(() => data?.flatMap(({ rows }) => rows), [data]);
  return { pages: usePaged(pages, entries), total: data?.[0]?.total };
};

const saysSomething = ({ text, pictures }: FeedEntry) => text !== '' || pictures.length > 0;

/** What its leader has said when the bot was published, or else last. */
export const leaderPost = (bot: Named): Question<{ post?: FeedEntry }> => ({
  key: [...publishedKey(bot), 'leaderPost'],
  ask: () =>
    askFeed('actions', bot, { is_publisher: true }).pipe(
      map(({ rows }) => {
        const said = rows.filter(saysSomething);
        return { post: said.find(({ action }) => action === 'create') ?? said[0] };
      }),
    ),
});

/** What the user has done with their own bot, and has said nothing of yet. */
export const waitingActions = (bot: Named): Question<FeedEntry[]> => ({
  key: [...publishedKey(bot), 'waiting'],
  ask: (): Observable<FeedEntry[]> =>
    question(`${hosts().kolFApi}/order_feed_wait_list`, {
      hm_order_id: bot.id,
      hm_order_type: bot.type,
    }).pipe(
      map((answer) =>
        recordsOf(dataOf(answer).list)
          .map(toEntry)
          .filter(({ id }) => id !== ''),
      ),
    ),
});

import { useMemo } from 'react';
import { map, type Observable } from 'rxjs';
import { useRefetchAfterChange } from '@/change/busy';
import { type Person, toPerson } from '@/community/people/person';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { type Comment, toComment } from '@/community/reactions/comments';
import { type LikeState, likeStateOf } from '@/community/reactions/likes';
import type { Topic } from '@/community/reactions/targets';
import { usePagedResult } from '@/component/list/usePagedList';
import {
  cursor,
  type Data,
  defineRecord,
  list,
  numberOrUndefined,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalId,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { usePages } from '@/network/query/useQuery';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithOptionalAuth,
  sendQuery,
} from '@/network/request/requests';
import { type BotReference, publishedKey } from './publishedBot';

/**
 * An entry on the page of a published bot, which other users can copy: an action on it by its leader or a follower, or a post about
 * it.
 */
export interface BotFeedEntry {
  id: string;
  /** Identifies the entry for likes, comments and deletion. */
  topic: Topic;
  /** `create`: published, `open`: started or copied, `close`: closed, `invest_in`: investment added. Empty for posts. */
  action: string;
  /** Milliseconds. */
  time: number;
  /** Undefined if no amount was transferred. */
  amount?: string;
  coin: string;
  /** Money was added to a recurring plan. */
  isPlanPayment: boolean;
  /** The amount of a plan payment is unusually large. */
  isLarge: boolean;
  author: Person;
  /** Text of the author. */
  text: string;
  pictures: string[];
  liked: LikeState;
  commentCount: number;
  /** Latest comments. Lists contain them only with `need_comment_list`. */
  comments: Comment[];
  /** Comments are disabled. */
  areCommentsDisabled: boolean;
}

export const toBotFeedEntry = (item: Data): BotFeedEntry => {
  const amount = toNumberOrNaN(item.investment_amount);
  // The server only sends this limit for recurring plans.
  const largeThreshold = toNumberOrNaN(item.large_amount_threshold);
  const id = toOptionalId(item.feed_id) ?? '';
  return {
    id,
    topic: { kind: 'feed', id, type: toOptionalText(item.obj_type) },
    action: toOptionalText(item.action) ?? '',
    time: toTimestamp(item.create_time) || toTimestamp(item.timestamp),
    amount: amount > 0 ? toOptionalText(item.investment_amount) : undefined,
    coin: toOptionalText(item.investment_token) ?? '',
    isPlanPayment: item.action === 'invest_in' && largeThreshold > 0,
    isLarge: largeThreshold > 0 && amount > largeThreshold,
    author: toPerson(item, item.user_id),
    text: toOptionalText(item.content) ?? '',
    pictures: trustedImageUrls(item.images),
    liked: likeStateOf(item),
    commentCount: toNumberOrZero(item.comment_count),
    comments: toRecordList(item.comment_list).map(toComment),
    areCommentsDisabled: item.comment_status !== 'enable',
  };
};

const lists = {
  /** Actions on the bot. */
  actions: { path: 'order_feed_list', query: {} },
  /** Posts about the bot, with their latest comments. */
  discussion: { path: 'order_discuss_list', query: { need_comment_list: true } },
};

const fetchFeed = (name: keyof typeof lists, { id }: BotReference, filters: Fields = {}) =>
  queryWithOptionalAuth(`${hosts().kolFApi}/${lists[name].path}`, {
    hm_order_id: id,
    ...lists[name].query,
    ...omitEmptyFields(filters),
  }).pipe(
    map(
      defineRecord({
        rows: list(toBotFeedEntry, 'list'),
        total: numberOrUndefined(),
        next: cursor('next_page_token'),
      }),
    ),
  );

/** Filters of a bot's actions, with their fields in the request. */
const feedFilters = {
  all: {},
  leader: { is_publisher: true },
  copies: { order_feed_type: 'follow' },
} as const;
export type FeedFilter = keyof typeof feedFilters;

/** Actions or posts on the page of a published bot, latest first, and their total number. */
export const useFeed = (
  name: keyof typeof lists,
  bot: BotReference,
  isVisible: boolean,
  filter: FeedFilter = 'all',
) => {
  const pages = usePages({
    key: [...publishedKey(bot), name, filter],
    queryFn: (page_token: string | undefined) => fetchFeed(name, bot, { page_token, ...feedFilters[filter] }),
    initialPageParam: undefined,
    getNextPageParam: ({ next }) => next,
    enabled: isVisible,
  });
  const { data, refetch } = pages;
  // Updates the numbers of comments after likes, comments and other changes whose lock key starts with `community/`.
  useRefetchAfterChange('community/', () => void refetch());
  const entries = useMemo(() => data?.flatMap(({ rows }) => rows), [data]);
  return { pages: usePagedResult(pages, entries), total: data?.[0]?.total };
};

const hasContent = ({ text, pictures }: BotFeedEntry) => text !== '' || pictures.length > 0;

/** The leader's text or pictures from the publication of the bot, or else from the latest action that has some. */
export const leaderPost = (bot: BotReference): ServerQuery<{ post?: BotFeedEntry }> => ({
  key: [...publishedKey(bot), 'leaderPost'],
  queryFn: () =>
    fetchFeed('actions', bot, { is_publisher: true }).pipe(
      map(({ rows }) => {
        const posts = rows.filter(hasContent);
        return { post: posts.find(({ action }) => action === 'create') ?? posts[0] };
      }),
    ),
});

/** Actions on the user's own bot for which the user hasn't published an explanation yet. */
export const unexplainedActions = (bot: BotReference): ServerQuery<BotFeedEntry[]> => ({
  key: [...publishedKey(bot), 'waiting'],
  queryFn: (): Observable<BotFeedEntry[]> =>
    sendQuery(`${hosts().kolFApi}/order_feed_wait_list`, {
      hm_order_id: bot.id,
      hm_order_type: bot.type,
    }).pipe(
      map((response) =>
        toRecordList(toRecordOrEmpty(response).list)
          .map(toBotFeedEntry)
          .filter(({ id }) => id !== ''),
      ),
    ),
});

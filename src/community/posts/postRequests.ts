import { useMemo } from 'react';
import { map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useSlice } from '@/base/store/useSlice';
import { useLocale } from '@/base/texts/translate';
import { useRefetchAfterChange } from '@/change/busy';
import { type PagedListState, usePagedList } from '@/component/list/usePagedList';
import { type Data, toPageCursor, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { knownEntries } from '@/network/answer/knownEntries';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { hosts, omitEmptyFields, queryWithOptionalAuth, sendQuery } from '@/network/request/requests';
import { isRecord, uniqueBy } from '@/network/values';
import { feedNoticeLang } from './feedNoticeLang';
import { type ContentType, isContentType, type Post, readPost, requirePost } from './post';

/** Feeds of posts: recommended, from followed users, and announcements. */
export type PostFeedKind = 'find' | 'follow' | 'notice';

const pageSize = 20;

/** `timestamp`: cursor of the page. The first page has none. */
export const requestPosts = (path: 'content_list' | 'kol_content_list', query: Data, timestamp?: string) =>
  queryWithOptionalAuth(`${hosts().kolApiHost}/${path}`, {
    limit: pageSize,
    ...query,
    ...omitEmptyFields({ timestamp }),
  });

const readEntry = ({ type, result }: Data): Post | undefined => {
  const post = isContentType(type) && isRecord(result) ? readPost(type, result) : undefined;
  return post?.topic.id ? post : undefined;
};

const usePosts = (
  path: Parameters<typeof requestPosts>[0],
  query: Data,
  enabled: boolean,
): PagedListState<Post> => {
  const pages = usePagedList<Post>({
    key: ['community', path, query],
    queryFn: (pageTimestamp) =>
      requestPosts(path, query, pageTimestamp).pipe(
        map((response) => ({
          // Fails if the first page (`!pageTimestamp`) contains only unknown entries.
          rows: knownEntries(toRecordList(toRecordOrEmpty(response).results), readEntry, !pageTimestamp),
          next: toPageCursor(toRecordOrEmpty(response).next_page_timestamp),
        })),
      ),
    enabled,
  });
  useRefetchAfterChange('community/', () => {
    if (enabled) pages.refresh();
  });
  const { listData } = pages;
  return {
    ...pages,
    listData: useMemo(() => listData && uniqueBy(listData, ({ topic }) => topic.id), [listData]),
  };
};

/** Recommended posts in either Chinese script are shown to users of both. */
const chinese = 'zh-CN,zh-TW';

/** Languages of the posts to request, separated by commas. `noticeLang` is the user's choice for announcements, or empty. */
export const queryLangs = (type: PostFeedKind, locale: string, noticeLang: string): string => {
  if (type === 'notice' && noticeLang) return noticeLang;
  return type === 'find' && chinese.split(',').includes(locale) ? chinese : locale;
};

/** The latest posts and signals of a feed. The feed of followed users stays empty for guests. */
export const useFeedContentListData = (type: PostFeedKind, isVisible: boolean): PagedListState<Post> => {
  const query_langs = queryLangs(type, useLocale(), useSlice(feedNoticeLang));
  const userId = useAccountInfoUserId();
  return usePosts('content_list', { type, query_langs }, isVisible && (type !== 'follow' || Boolean(userId)));
};

export const refreshFeedContent = () => queries.restart(['community', 'content_list']);

/** Posts and signals of one expert, in all languages. */
export const usePostsOf = (kol_id: string, isVisible: boolean): PagedListState<Post> =>
  usePosts('kol_content_list', { kol_id }, isVisible);

/** A single post or signal. Requires a signed-in user. */
export const feedContentItem = (content_type: ContentType, content_id: string): ServerQuery<Post> => ({
  key: ['community', 'content', content_type, content_id],
  queryFn: () =>
    sendQuery(`${hosts().kolApiHost}/content`, { content_type, content_id }).pipe(
      map((record) => requirePost(readPost(content_type, toRecordOrEmpty(record)))),
    ),
});

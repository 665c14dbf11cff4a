/*
 * Asks the server for the current banners and turns its answer into offers that the carousel and
 * the activity picker can show. The request depends on the visitor's language, sign-up time and
 * login state, and the query built on it also goes through a stored copy.
 */
import { map, type Observable } from 'rxjs';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import { toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { cachedThenFresh } from '@/network/store/cachedThenFresh';

/** An offer in the carousel of the home page. The servers call offers "activities". */
export interface Banner extends ActivityContent {
  id: string;
}

interface Visitor {
  isLogin: boolean;
  /** Time of the sign-up in milliseconds. Newcomers get other banners. */
  createTime?: number;
  app_lang: string;
}

/**
 * The server takes the sign-up time in whole seconds: 1719532800999 ms is sent as 1719532800.
 * Without a time, `reg_time` is left out altogether.
 */
export const getActivityBannerLatest = ({ isLogin, createTime, app_lang }: Visitor): Observable<Banner[]> =>
  Network.get({
    url: `${getHostConfig().activityApiHost}/activity_banner/latest`,
    data: { app_lang, ...(createTime && { reg_time: Math.floor(createTime / 1000) }) },
    authType: isLogin ? AuthType.Access : AuthType.None,
  }).pipe(
    map((response) =>
      toRecordList(toRecordOrEmpty(response).top_banner_list).flatMap((banner) => {
        // Entries without readable content are dropped, and the rest of the list is kept.
        const content = readActivityContent(banner);
        return content ? [{ ...content, id: toOptionalText(banner.banner_id) ?? content.title }] : [];
      }),
    ),
  );

export const activityBanners = (visitor: Visitor, userId = ''): ServerQuery<Banner[]> => ({
  key: ['offers', 'banners', visitor],
  // The stored copy is named by language and user, so one account doesn't get the banners of
  // another.
  queryFn: () =>
    cachedThenFresh(`home_banners_${visitor.app_lang}_${userId}`, getActivityBannerLatest(visitor)),
});

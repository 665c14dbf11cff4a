import { map } from 'rxjs';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { expertBotsKey } from '@/bot/published/expertBots';
import {
  defineRecord,
  flag,
  numberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, queryWithOptionalAuth, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { type Person, toPerson } from './person';

/** An expert whose posts and bots can be followed. The servers call experts `kol`: "key opinion leader". */
export interface Expert extends Person {
  introduction: string;
  /** Websites and social media profiles. */
  links: string[];
  /** Whether the user follows the expert. */
  followed: boolean;
  /**
   * `postAndShowOrder` shows posts and bots, but only to followers. `postAndNotShowOrder` shows posts to everyone, and hides
   * bots. Undefined: both are public. Bots published for copying are always public.
   */
  publishType?: 'postAndShowOrder' | 'postAndNotShowOrder';
}

/** Filters links that the expert entered. Allows only HTTPS without a user name, which could disguise the host. */
export const toLinks = (links: unknown): string[] =>
  toRecordList(links).flatMap(({ url }) => {
    if (typeof url !== 'string' || !URL.canParse(url)) return [];
    const { protocol, username, href } = new URL(url);
    return protocol === 'https:' && !username ? [href] : [];
  });

const publishTypes = ['postAndShowOrder', 'postAndNotShowOrder'] as const;

const toExpert = (response: unknown): Expert | undefined => {
  const { is_follow, kol_data } = toRecordOrEmpty(response);
  if (!isRecord(kol_data)) return undefined;
  const { user_id, introduction, links, publish_type } = kol_data;
  return {
    ...toPerson(kol_data, user_id),
    introduction: toOptionalText(introduction) ?? '',
    links: toLinks(links),
    followed: flag().read(is_follow),
    publishType: publishTypes.find((type) => type === publish_type),
  };
};

/** Emits undefined if there is no such user. */
export const kolDetailGet = (query: { kol_id: string }) =>
  queryWithOptionalAuth(`${hosts().kolApiHost}/kol_detail`, query).pipe(map(toExpert));

const expertOf = (id: string): ServerQuery<Expert | undefined> => ({
  key: ['community', 'expert', id],
  queryFn: () => kolDetailGet({ kol_id: id }),
});

/** Lock key for following an expert, and for editing one's own profile. */
export const expertLockKey = (id: string) => `community/expert/${id}`;

/** An expert's profile. Requested only after the sign-in status is known, as it depends on the user. */
export const useTradePublisher = (id: string) => {
  const { isInitialized } = useInitializedAccountInfoUserId();
  return useQuery({ ...expertOf(id), enabled: isInitialized && id !== '' });
};

const countersOf = (id: string) => ['community', 'counters', id];

/** Numbers of followers and likes. Undefined while loading. */
export const useKolInfo = (id: string, isSkipped = false) =>
  useQuery({
    key: countersOf(id),
    queryFn: () =>
      sendQuery(
        `${hosts().kolApiHost}/kol_info/${encodeURIComponent(id)}`,
        {},
        { authType: AuthType.None },
      ).pipe(map(defineRecord({ likeNum: numberOrNaN(), followNum: numberOrNaN() }))),
    enabled: id !== '' && !isSkipped,
  }).data;

/**
 * Call this after following, unfollowing or editing an expert: some bots are visible to followers only. Lists of posts reload by
 * themselves after such changes.
 */
export const refetchExpert = async (id: string) => {
  await Promise.all([expertOf(id).key, countersOf(id), expertBotsKey(id)].map(queries.refresh));
};

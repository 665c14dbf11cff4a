import { map } from 'rxjs';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { expertBots } from '@/bot/published/expertBots';
import { dataOf, defineRecord, figure, flag, recordsOf, textOf } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { askWithOptionalAuth, hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { type Person, toPerson } from './person';

export interface Expert extends Person {
  introduction: string;
  /** Where else they can be read. */
  links: string[];
  /** Whether the reader gets what they show to their followers only. */
  followed: boolean;
  /** To whom they show posts and bots; to everybody, unless said. */
  publishType?: 'postAndShowOrder' | 'postAndNotShowOrder';
}

/** An expert types them in: whatever is no web page, or hides its host behind a name, leads nowhere. */
export const toLinks = (links: unknown): string[] =>
  recordsOf(links).flatMap(({ url }) => {
    if (typeof url !== 'string' || !URL.canParse(url)) return [];
    const { protocol, username, href } = new URL(url);
    return protocol === 'https:' && !username ? [href] : [];
  });

const publishTypes = ['postAndShowOrder', 'postAndNotShowOrder'] as const;

const toExpert = (answer: unknown): Expert | undefined => {
  const { is_follow, kol_data } = dataOf(answer);
  if (!isRecord(kol_data)) return undefined;
  const { user_id, introduction, links, publish_type } = kol_data;
  return {
    ...toPerson(kol_data, user_id),
    introduction: textOf(introduction) ?? '',
    links: toLinks(links),
    followed: flag().read(is_follow),
    publishType: publishTypes.find((type) => type === publish_type),
  };
};

export const kolDetailGet = (query: { kol_id: string }) =>
  askWithOptionalAuth(`${hosts().kolApiHost}/kol_detail`, query).pipe(map(toExpert));

const expertOf = (id: string): Question<Expert | undefined> => ({
  key: ['community', 'expert', id],
  ask: () => kolDetailGet({ kol_id: id }),
});

/** What takes one change at a time: an expert, as the user follows them. */
export const thingOfExpert = (id: string) => `community/expert/${id}`;

/** Somebody's page as the user may see it. It is read once it is known who reads. */
export const useTradePublisher = (id: string) => {
  const { isInitialized } = useInitializedAccountInfoUserId();
  return useQuery({ ...expertOf(id), enabled: isInitialized && id !== '' });
};

const countersOf = (id: string) => ['community', 'counters', id];

/** How many follow an expert, and like what they write; nothing until that is known. */
export const useKolInfo = (id: string, isSkipped = false) =>
  useQuery({
    key: countersOf(id),
    ask: () =>
      question(
        `${hosts().kolApiHost}/kol_info/${encodeURIComponent(id)}`,
        {},
        { authType: AuthType.None },
      ).pipe(map(defineRecord({ likeNum: figure(), followNum: figure() }))),
    enabled: id !== '' && !isSkipped,
  }).data;

/** What follows from following: who shows their bots to followers only shows them now. */
export const readExpertAnew = async (id: string) => {
  await Promise.all([expertOf(id).key, countersOf(id), expertBots(id)].map(queries.refresh));
};

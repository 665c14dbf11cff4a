import type { Observable } from 'rxjs';
import { type Fields, given, hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** What can be liked and deleted: an entry below a published bot, a post or a signal, or a comment on one of these. */
export interface Target {
  kind: 'feed' | 'post' | 'comment';
  id: string;
  /** What the servers call an entry below a bot: it goes back to them as they told it. */
  type?: string;
}
/** What can be commented on. */
export interface Topic extends Target {
  kind: 'feed' | 'post';
}

interface Request {
  url: string;
  data: Fields;
}

interface Requests {
  like: (id: string) => Request;
  remove: (target: Target) => Request;
}

const below = (path: string) => `${hosts().kolFApi}/${path}`;
const beside = (path: string) => `${hosts().kolCApi}/${path}`;

const postType = 'COMMUNITY_CONTENT';

/** By which the servers know what is commented on. */
export const namesOf = ({ kind, id, type }: Topic): Fields => ({
  obj_id: id,
  ...given({ obj_type: kind === 'post' ? postType : type }),
});

const requests: Record<Target['kind'], Requests> = {
  feed: {
    like: (feed_id) => ({ url: below('order_feed_like'), data: { feed_id } }),
    remove: ({ id, type }) => ({
      url: below('order_feed'),
      data: { feed_id: id, ...given({ obj_type: type }) },
    }),
  },
  // A post's id travels under the name of an entry's.
  post: {
    like: (feed_id) => ({ url: below('order_feed_like'), data: { feed_id, obj_type: postType } }),
    remove: ({ id }) => ({ url: below('order_feed'), data: { feed_id: id, obj_type: postType } }),
  },
  comment: {
    like: (comment_id) => ({ url: beside('comment_like'), data: { comment_id } }),
    remove: ({ id }) => ({ url: beside('comment'), data: { comment_id: id } }),
  },
};

export const requestLike = ({ kind, id }: Target, isLiked: boolean): Observable<unknown> =>
  Network[isLiked ? 'post' : 'delete$']({
    ...requests[kind].like(id),
    authType: AuthType.Access,
    once: true,
  });

/** What a moderator does to the author of a text, beside deleting it. */
export interface Measures {
  /** Deletes all that they have written in comments. */
  isAllDeleted: boolean;
  /** They can't comment any more. */
  isSilenced: boolean;
}

export const requestDeletion = (
  target: Target,
  { isAllDeleted, isSilenced }: Measures,
): Observable<unknown> => {
  const { url, data } = requests[target.kind].remove(target);
  return Network.delete$({
    url,
    data: { ...data, del_user_comment: isAllDeleted, frozen_comment: isSilenced },
    authType: AuthType.Access,
    once: true,
  });
};

import type { Observable } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, omitEmptyFields } from '@/network/request/requests';

/** Something that can be liked and deleted: an entry below a published bot, a post, a signal or a comment. */
export interface Target {
  /** `feed` is an entry below a published bot, `post` a text or a signal in the community. */
  kind: 'feed' | 'post' | 'comment';
  id: string;
  /** `obj_type` of an entry below a bot, such as "ORDER_FEED". Sent back to the servers unchanged. */
  type?: string;
}
/** Something that can be commented on. */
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

const feedUrl = (path: string) => `${hosts().kolFApi}/${path}`;
const commentUrl = (path: string) => `${hosts().kolCApi}/${path}`;

const postType = 'COMMUNITY_CONTENT';

/** Identifies a topic in requests about comments. */
export const topicFieldsOf = ({ kind, id, type }: Topic): Fields => ({
  obj_id: id,
  ...omitEmptyFields({ obj_type: kind === 'post' ? postType : type }),
});

const requests: Record<Target['kind'], Requests> = {
  feed: {
    // Without `obj_type`, the server looks for an entry below a bot.
    like: (feed_id) => ({ url: feedUrl('order_feed_like'), data: { feed_id } }),
    remove: ({ id, type }) => ({
      url: feedUrl('order_feed'),
      data: { feed_id: id, ...omitEmptyFields({ obj_type: type }) },
    }),
  },
  // For posts, the server expects the id in `feed_id`, too.
  post: {
    like: (feed_id) => ({ url: feedUrl('order_feed_like'), data: { feed_id, obj_type: postType } }),
    remove: ({ id }) => ({ url: feedUrl('order_feed'), data: { feed_id: id, obj_type: postType } }),
  },
  comment: {
    like: (comment_id) => ({ url: commentUrl('comment_like'), data: { comment_id } }),
    remove: ({ id }) => ({ url: commentUrl('comment'), data: { comment_id: id } }),
  },
};

export const requestLike = ({ kind, id }: Target, isLiked: boolean): Observable<unknown> =>
  // These are HTTP methods: a DELETE removes the like.
  Network[isLiked ? 'post' : 'delete$']({
    ...requests[kind].like(id),
    authType: AuthType.Access,
    once: true,
  });

/** Measures against the author of a deleted text. */
export interface ModerationMeasures {
  /** Deletes all comments of the author. */
  isAllDeleted: boolean;
  /** Bans the author from commenting. */
  isSilenced: boolean;
}

export const requestDeletion = (
  target: Target,
  { isAllDeleted, isSilenced }: ModerationMeasures,
): Observable<unknown> => {
  const { url, data } = requests[target.kind].remove(target);
  return Network.delete$({
    url,
    data: { ...data, del_user_comment: isAllDeleted, frozen_comment: isSilenced },
    authType: AuthType.Access,
    once: true,
  });
};

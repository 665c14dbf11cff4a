// Describes the content of the simulated community.

import type { UploadedImage } from '../core/readPicture';
import type { PublicRequestContext } from '../exchange/services/authenticatedRoute';
import type { JsonObject } from '../market/wire';

/** Text by a user or expert. */
export interface CommunityText {
  id: string;
  userId: string;
  time: number;
  content: string;
  /** Assumed likes besides those of the sandbox accounts. */
  earlierLikes?: number;
}

export interface Post extends CommunityText {
  title?: string;
  image?: string;
  /** Attached bot, order or promotion. */
  order_params?: JsonObject;
  /** Attached link, as JSON text. */
  extra?: string;
  /** Shown only to readers of this language. Without it, everyone sees the post. */
  lang?: string;
  /** Listed among the notices instead of the general feed. */
  isNotice?: boolean;
  /** Comments are disabled. */
  isClosed?: boolean;
}

/** Post below a bot. */
export interface BotPost extends CommunityText {
  /** Undefined for demo posts: the ids of their bots aren't fixed, so they have the id of the leader, who shares only one bot. */
  botId?: string;
  leaderId?: string;
  images?: string[];
  /** Id of the leader's action that it explains. */
  actionId?: string;
}

export interface Comment extends CommunityText {
  /** Target of the comment, as a key from `keyOf`. */
  on: string;
  /** Id of the comment to which this one replies. */
  replyTo?: string;
}

/** What users can like and comment on: the entry of a bot's feed ("ORDER_FEED"), or a post or signal ("COMMUNITY_CONTENT"). */
export type TargetType = 'ORDER_FEED' | 'COMMUNITY_CONTENT';
export const keyOf = (type: TargetType | 'COMMENT', id: string) => `${type} ${id}`;

export interface Community {
  posts: Post[];
  botPosts: BotPost[];
  comments: Comment[];
  /** Ids of the users who like a text, by the text's key from `keyOf`. */
  likes: Map<string, Set<string>>;
  /** Push settings by user and followed expert: which contents notify the user ("post", "signal", "bot"). */
  follows: Map<string, Map<string, Record<string, boolean>>>;
  /** Introductions by user and language. */
  profiles: Map<string, Map<string, string>>;
  /** Uploaded images by the id at the end of their URL. */
  pictures: Map<string, UploadedImage & { url: string }>;
  /** Ids of bot actions and signals that were deleted. */
  removed: Set<string>;
}

/** Parts of a request that the community needs. */
export type CommunityContext = Pick<PublicRequestContext, 'world' | 'exchange' | 'origin'>;

import type { Question } from '../exchange/services/authenticatedRoute';
import type { Item } from '../market/wire';
import type { Picture } from '../user/readPicture';

/** What somebody has written. */
export interface Written {
  id: string;
  userId: string;
  time: number;
  content: string;
  /** Likes of people who are not here. */
  earlierLikes?: number;
}

export interface Post extends Written {
  title?: string;
  image?: string;
  order_params?: Item;
  extra?: string;
  /** Only who reads this language gets it; without one, everybody does. */
  lang?: string;
  isNotice?: boolean;
  isClosed?: boolean;
}

/** Something said below a bot. */
export interface BotPost extends Written {
  /** The bot, or the leader who runs only one. */
  below: string;
  images?: string[];
  /** The leader's action that it explains. */
  about?: string;
}

export interface Comment extends Written {
  /** What it is written about, as `keyOf` names it. */
  on: string;
  replyTo?: string;
}

export type TargetType = 'ORDER_FEED' | 'COMMUNITY_CONTENT';
export const keyOf = (type: TargetType | 'COMMENT', id: string) => `${type} ${id}`;

export interface Community {
  posts: Post[];
  botPosts: BotPost[];
  comments: Comment[];
  /** Who likes what, by its key. */
  likes: Map<string, Set<string>>;
  /** By user: whom they follow, and of what they are told. */
  follows: Map<string, Map<string, Record<string, boolean>>>;
  /** What users say of themselves, by their id and the language. */
  profiles: Map<string, Map<string, string>>;
  pictures: Map<string, Picture & { url: string }>;
  /** Actions of leaders that moderators have taken away. */
  removed: Set<string>;
}

/** Where and when the community is asked something. */
export type Place = Pick<Question, 'world' | 'exchange' | 'origin'>;

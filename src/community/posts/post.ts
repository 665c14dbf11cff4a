import { type Person, toPerson } from '@/community/people/person';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { type LikeState, likeStateOf } from '@/community/reactions/likes';
import type { Topic } from '@/community/reactions/targets';
import { type Data, toNumberOrZero, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { malformedReplyError } from '@/network/request/reply';
import { type PostAttachments, readAttachments } from './readAttachments';
import { readSignal, type Signal } from './signal';

/**
 * A text or signal that users can like and comment on. They can copy attached bots and investments. Entries in the feed of a
 * published bot are converted to posts, too.
 */
export interface Post {
  /** Identifies the post in requests, such as for likes and comments. */
  topic: Topic;
  author: Person;
  /** Milliseconds. */
  time: number;
  title: string;
  text: string;
  pictures: string[];
  liked: LikeState;
  commentCount: number;
  areCommentsDisabled: boolean;
  attached: Partial<PostAttachments>;
  signal?: Signal;
}

/** Throws if the response has no post id, so that cached data isn't replaced by an empty post. */
export const requirePost = <PostLike extends Pick<Post, 'topic'>>(post: PostLike): PostLike => {
  if (!post.topic.id) throw malformedReplyError(undefined);
  return post;
};

/** Types of posts on the servers: texts and signals. */
export type ContentType = 'kol_content_info' | 'follow_signal_info';

/** Converts a text of the server to a post. The servers call its author, an expert, `kol`: "key opinion leader". */
export const formatKolContentInfo = (post: Data): Post => ({
  topic: { kind: 'post', id: toOptionalText(post.content_id) ?? '' },
  author: toPerson(post, post.kol_user_id),
  time: toTimestamp(post.timestamp),
  title: toOptionalText(post.title) ?? '',
  text: toOptionalText(post.content) ?? '',
  pictures: trustedImageUrls([post.image]),
  liked: likeStateOf(post),
  commentCount: toNumberOrZero(post.comment_num),
  // Texts without a status can't be commented on.
  areCommentsDisabled: (post.comment_status ?? 'disable') === 'disable',
  attached: readAttachments(post),
});

/** Converts a signal of the server to a post. */
export const formatSignalData = (record: Data): Post => {
  const { content_id, user_id, signal_time, order_type, order_id } = record;
  return {
    topic: { kind: 'post', id: toOptionalText(content_id) ?? '' },
    author: toPerson(record, user_id),
    time: toTimestamp(signal_time),
    title: '',
    // The expert's comment on the opened trade, or else the one on closing it.
    text: toOptionalText(record.note) || toOptionalText(record.close_note) || '',
    pictures: [],
    liked: likeStateOf(record),
    commentCount: toNumberOrZero(record.comment_num),
    // Unlike texts, signals can be commented on if they have no status.
    areCommentsDisabled: record.comment_status === 'disable',
    // `readAttachments` ignores orders without `pairs`, which signals lack.
    attached: readAttachments({ order_params: { pairs: [], order_type, order_id } }),
    signal: readSignal(record),
  };
};

export const readPost = (type: ContentType, record: Data): Post =>
  type === 'follow_signal_info' ? formatSignalData(record) : formatKolContentInfo(record);

export const contentTypeOf = ({ signal }: Post): ContentType =>
  signal ? 'follow_signal_info' : 'kol_content_info';

/** Returns false for types that this version doesn't know. */
export const isContentType = (type: unknown): type is ContentType =>
  type === 'kol_content_info' || type === 'follow_signal_info';

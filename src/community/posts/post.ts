import { type Person, toPerson } from '@/community/people/person';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { type Liked, likedOf } from '@/community/reactions/likes';
import type { Topic } from '@/community/reactions/targets';
import { type Data, numberOf, textOf, timeOf, toDecimalText, toEnumValue } from '@/network/answer/fields';
import { malformedReplyError } from '@/network/request/reply';
import { type Attached, readAttachments } from './readAttachments';

/** What an expert has told of a trade. */
export interface Signal {
  base: string;
  quote: string;
  /** Nothing where it isn't known whether the trade is long or short. */
  isLong?: boolean;
  /** More than 1 where money is borrowed. */
  leverage: number;
  price: string;
  /** Nothing as long as it is open; "NaN" where it has ended at an unknown price. */
  closePrice?: string;
  /** What is said of it now. */
  lastNote: string;
}

/** Whether a higher price is a gain: 1, or -1 where it is a loss. */
export const wayOf = ({ isLong }: Signal): number => {
  if (isLong === undefined) return Number.NaN;
  return isLong ? 1 : -1;
};

/** Something that people write and others like, comment on and copy: also what stands below a published bot. */
export interface Post {
  topic: Topic;
  author: Person;
  /** Milliseconds. */
  time: number;
  title: string;
  text: string;
  pictures: string[];
  liked: Liked;
  commentCount: number;
  /** Nobody may comment. */
  isClosed: boolean;
  attached: Partial<Attached>;
  signal?: Signal;
}

/** An answer that names no post tells of none: what is known of it stays. */
export const namedPost = <Told extends Pick<Post, 'topic'>>(post: Told): Told => {
  if (!post.topic.id) throw malformedReplyError(undefined);
  return post;
};

/** How the servers call what somebody has written, and what they have told of a trade. */
export type ContentType = 'kol_content_info' | 'follow_signal_info';

export const formatKolContentInfo = (post: Data): Post => ({
  topic: { kind: 'post', id: textOf(post.content_id) ?? '' },
  author: toPerson(post, post.kol_user_id),
  time: timeOf(post.timestamp),
  title: textOf(post.title) ?? '',
  text: textOf(post.content) ?? '',
  pictures: trustedImageUrls([post.image]),
  liked: likedOf(post),
  commentCount: numberOf(post.comment_num),
  isClosed: (post.comment_status ?? 'disable') === 'disable',
  attached: readAttachments(post),
});

export const formatSignalData = (signal: Data): Post => {
  const { content_id, user_id, signal_time, signal_status, trend, order_type, order_id } = signal;
  const [note = '', closeNote = ''] = [textOf(signal.note), textOf(signal.close_note)];
  const isOpen = signal_status === 'open';
  return {
    topic: { kind: 'post', id: textOf(content_id) ?? '' },
    author: toPerson(signal, user_id),
    time: timeOf(signal_time),
    title: '',
    text: note || closeNote,
    pictures: [],
    liked: likedOf(signal),
    commentCount: numberOf(signal.comment_num),
    isClosed: signal.comment_status === 'disable',
    attached: readAttachments({ order_params: { pairs: [], order_type, order_id } }),
    signal: {
      base: textOf(signal.base) ?? '',
      quote: textOf(signal.quote) ?? '',
      isLong: { long: true, short: false, unknown: undefined }[toEnumValue(['long', 'short'], trend)],
      leverage: numberOf(signal.leverage) || 1,
      price: toDecimalText(signal.price),
      closePrice: isOpen ? undefined : toDecimalText(signal.close_price),
      lastNote: isOpen ? note : closeNote,
    },
  };
};

export const readPost = (type: ContentType, record: Data): Post =>
  type === 'follow_signal_info' ? formatSignalData(record) : formatKolContentInfo(record);

export const contentTypeOf = ({ signal }: Post): ContentType =>
  signal ? 'follow_signal_info' : 'kol_content_info';

/** Whether this version knows how to show posts of a type. */
export const isContentType = (type: unknown): type is ContentType =>
  type === 'kol_content_info' || type === 'follow_signal_info';

import { displayedPairAndTrend } from '@/bot/read/displayedPair';
import { type Person, toPerson } from '@/community/people/person';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { type LikeState, likeStateOf } from '@/community/reactions/likes';
import type { Topic } from '@/community/reactions/targets';
import {
  type Data,
  toDecimalText,
  toEnumValue,
  toNumberOrZero,
  toOptionalText,
  toTimestamp,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { malformedReplyError } from '@/network/request/reply';
import { type PostAttachments, readAttachments } from './readAttachments';

/**
 * A trade published by an expert, as displayed: "BTC.PERP" and "USDT" for the coin-margined pair "USDT.PERP/BTC", with inverted
 * prices and direction.
 */
export interface Signal {
  base: string;
  quote: string;
  /** Undefined if the server omits the direction. */
  isLong?: boolean;
  /** 1 without leverage. */
  leverage: number;
  /** Opening price of the trade. */
  price: string;
  /** Undefined while the trade is open, "NaN" if it was closed at an unknown price. */
  closePrice?: string;
  /** The latest comment of the expert on this trade. The post's `text` is the first one. */
  lastNote: string;
}

/** 1 if a rising price is a profit (long), -1 if it is a loss (short), `NaN` if unknown. */
export const priceDirectionOf = ({ isLong }: Signal): number => {
  if (isLong === undefined) return Number.NaN;
  return isLong ? 1 : -1;
};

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
  /** Comments are disabled. If the server omits the status, this is assumed for texts, but not for signals. */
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

export const formatKolContentInfo = (post: Data): Post => ({
  topic: { kind: 'post', id: toOptionalText(post.content_id) ?? '' },
  author: toPerson(post, post.kol_user_id),
  time: toTimestamp(post.timestamp),
  title: toOptionalText(post.title) ?? '',
  text: toOptionalText(post.content) ?? '',
  pictures: trustedImageUrls([post.image]),
  liked: likeStateOf(post),
  commentCount: toNumberOrZero(post.comment_num),
  areCommentsDisabled: (post.comment_status ?? 'disable') === 'disable',
  attached: readAttachments(post),
});

/** Enough to restore the digits of an inverted price. */
const invertedDigits = 12;

/** Converts the traded pair, direction and prices of a signal for display. */
const displayedTradeOf = (signal: Data) => {
  const [tradedBase = '', tradedQuote = ''] = [toOptionalText(signal.base), toOptionalText(signal.quote)];
  const { base, quote, trend } = displayedPairAndTrend(tradedBase, tradedQuote, toOptionalText(signal.trend));
  const isInverted = base !== tradedBase;
  const priceOf = (price: unknown) =>
    isInverted
      ? new SafeDecimal(1).div(toDecimalText(price)).toSignificantDigits(invertedDigits).toFixed()
      : toDecimalText(price);
  return { base, quote, trend, priceOf };
};

const isSignalOpen = ({ signal_status, close_price }: Data): boolean => {
  if (signal_status === 'open') return true;
  if (signal_status === 'closed') return false;
  // Only closed trades have a closing price.
  return !Number(close_price);
};

export const formatSignalData = (signal: Data): Post => {
  const { content_id, user_id, signal_time, order_type, order_id } = signal;
  const { base, quote, trend, priceOf } = displayedTradeOf(signal);
  const [note = '', closeNote = ''] = [toOptionalText(signal.note), toOptionalText(signal.close_note)];
  const isOpen = isSignalOpen(signal);
  return {
    topic: { kind: 'post', id: toOptionalText(content_id) ?? '' },
    author: toPerson(signal, user_id),
    time: toTimestamp(signal_time),
    title: '',
    text: note || closeNote,
    pictures: [],
    liked: likeStateOf(signal),
    commentCount: toNumberOrZero(signal.comment_num),
    areCommentsDisabled: signal.comment_status === 'disable',
    // `readAttachments` ignores orders without `pairs`, which signals lack.
    attached: readAttachments({ order_params: { pairs: [], order_type, order_id } }),
    signal: {
      base,
      quote,
      isLong: { long: true, short: false, unknown: undefined }[toEnumValue(['long', 'short'], trend)],
      leverage: toNumberOrZero(signal.leverage) || 1,
      price: priceOf(signal.price),
      closePrice: isOpen ? undefined : priceOf(signal.close_price),
      lastNote: isOpen ? note : closeNote,
    },
  };
};

export const readPost = (type: ContentType, record: Data): Post =>
  type === 'follow_signal_info' ? formatSignalData(record) : formatKolContentInfo(record);

export const contentTypeOf = ({ signal }: Post): ContentType =>
  signal ? 'follow_signal_info' : 'kol_content_info';

/** Returns false for types that this version doesn't know. */
export const isContentType = (type: unknown): type is ContentType =>
  type === 'kol_content_info' || type === 'follow_signal_info';

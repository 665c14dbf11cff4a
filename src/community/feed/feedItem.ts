import { type BotFeedEntry, toBotFeedEntry } from '@/bot/published/actions';
import { type Person, toPerson } from '@/community/people/person';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import type { Post } from '@/community/posts/post';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import {
  type Data,
  flag,
  toNumberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { type ListedBot, toListedBot } from './listedBot';

// Entries of the community's feed, where users find bots to copy. Besides bots, it contains posts, promotions and experts. The type
// of an entry determines its data.

/** A promotion in the feed. */
export interface Promotion extends ActivityContent {
  image?: string;
}

const toPromotion = (record: unknown): Promotion | undefined => {
  const content = readActivityContent(record);
  return content && { ...content, image: isRecord(record) ? trustedImageUrls([record.image])[0] : undefined };
};

/** A post about a published bot, or an action on it, such as an added investment. */
export interface BotPost {
  /** The entry with its action. */
  entry: BotFeedEntry;
  /** The same entry as a post, for views that show all kinds of posts. */
  post: Post;
  /** The author of the entry is the owner of the bot. */
  isLeader: boolean;
  /** Undefined if this version of the app doesn't support the type of the bot. */
  bot?: ListedBot;
}

const toBotPost = (record: Data): BotPost | undefined => {
  const entry = toBotFeedEntry(record);
  const { id, ...postData } = entry;
  const bot = toListedBot(record.trading_bot_data);
  const { user_id } = toRecordOrEmpty(record.trading_bot_data);
  if (!id) return undefined;
  return {
    post: { ...postData, title: '', attached: bot ? { bot: { id: bot.id, type: bot.type } } : {} },
    entry,
    isLeader: entry.author.id !== '' && entry.author.id === toOptionalText(user_id),
    bot,
  };
};

interface IntroducedExpert extends Person {
  introduction: string;
  followers: number;
}

/** Data of each type of entry, by the server's name of the type. */
interface FeedData {
  /** A published bot. */
  trading_bot: ListedBot;
  trading_bot_feed: BotPost;
  /** A promotion, or a live session. `endTime` is in milliseconds, `NaN` if the server omits it. */
  activity: Promotion & { isLive: boolean; endTime: number };
  activity_list: readonly Promotion[];
  /** A promoted bot. */
  special: Promotion & { bot: ListedBot };
  kol_info: IntroducedExpert;
}
type CopyFeedItemType = keyof FeedData;

/** An entry of a feed. `FeedItem<'activity'>` has the data of that type, `FeedItem` that of any. */
export type FeedItem<Type extends CopyFeedItemType = CopyFeedItemType> = {
  [Kind in Type]: { key: string; type: Kind; data: FeedData[Kind] };
}[Type];

/** `id` identifies the entry among those of its type. */
const item = <Type extends CopyFeedItemType>(type: Type, id: string, data: FeedData[Type]) => ({
  key: `${type}/${id}`,
  type,
  data,
});

/** Parsers of the data, by type. They return undefined if required data is missing. */
const parsers: { [Type in CopyFeedItemType]: (data: Data) => FeedItem<Type> | undefined } = {
  trading_bot: (data) => {
    const bot = toListedBot(data);
    return bot && item('trading_bot', bot.id, bot);
  },
  trading_bot_feed: (data) => {
    const botPost = toBotPost(data);
    return botPost && item('trading_bot_feed', botPost.post.topic.id, botPost);
  },
  activity: (data) => {
    const promotion = toPromotion(data);
    const live = { isLive: flag().read(data.is_live), endTime: toTimestamp(data.end_time) };
    return promotion && item('activity', `${promotion.url}/${promotion.title}`, { ...promotion, ...live });
  },
  // The server sends a list as the data of this type. `parseOrderFeedDiscoverData` passes it on in the field `list`.
  activity_list: ({ list }) => {
    const promotions = toRecordList(list).flatMap((promotion) => toPromotion(promotion) ?? []);
    const id = promotions.map(({ title }) => title).join('/');
    return promotions.length ? item('activity_list', id, promotions) : undefined;
  },
  special: (data) => {
    const [promotion, bot] = [toPromotion(data), toListedBot(data.trading_bot_data)];
    return promotion && bot && item('special', bot.id, { ...promotion, bot });
  },
  kol_info: (data) => {
    const person = { ...toPerson(data, data.user_id), isExpert: true };
    const details = {
      introduction: toOptionalText(data.introduction) ?? '',
      followers: toNumberOrNaN(data.follow_num),
    };
    return person.id ? item('kol_info', person.id, { ...person, ...details }) : undefined;
  },
};

const isKnown = (type: unknown): type is CopyFeedItemType =>
  typeof type === 'string' && Object.hasOwn(parsers, type);

/** Parses an entry. Returns undefined for unknown types, and for entries without the required data. */
export const parseOrderFeedDiscoverData = ({ type, data }: Data): FeedItem | undefined => {
  if (!isKnown(type)) return undefined;
  if (Array.isArray(data)) return parsers[type]({ list: data });
  return isRecord(data) ? parsers[type](data) : undefined;
};

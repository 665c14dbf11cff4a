import { type ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { type FeedEntry, toFeedEntry } from '@/bot/published/actions';
import { displayedPairAndTrend } from '@/bot/read/displayedPair';
import { isOrderType } from '@/bot/read/innerRecords';
import { cleanName } from '@/community/people/isolatedName';
import { type Person, toPerson } from '@/community/people/person';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import type { Post } from '@/community/posts/post';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import {
  type Data,
  flag,
  toDecimalText,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** A published bot, with the data that its card in a feed shows. */
export interface ListedBot {
  id: string;
  type: ExchangeOrderType;
  name: string;
  leader: Person;
  /** The traded coins. */
  coins: readonly string[];
  /** The coin in which the bot is funded. */
  coin: string;
  startTime: number;
  /** Return on the investment, 0.05 for 5%. `NaN` if unknown. */
  returnRate: number;
  /** Number of copies. `NaN` if unknown. */
  copies: number;
  /** Total value of all copies in `coin`, as a decimal text. "NaN" if unknown. */
  copiedAmount: string;
  isFutures: boolean;
  trend?: GridFuturesTrend;
  /** Mode of a futures grid, such as "hedging". */
  customType?: string;
  leverage?: string;
  /** Time until which copies follow the bot's signals, in milliseconds; 0 if unlimited. */
  signalEnd: number;
  /** Category of a dual-investment bot. */
  category?: string;
  /** Pinned by a moderator. */
  isTop: boolean;
  /** Hidden by a moderator. */
  isHidden: boolean;
  /** The user copies this bot: its page then opens with the user's copies. */
  isCopied: boolean;
}

export type Counts = Pick<ListedBot, 'copies' | 'copiedAmount'>;

/** Number and value of a bot's copies. */
export const toCounts = (record: Data): Counts => ({
  copies: toNumberOrNaN(record.invest_num),
  copiedAmount: toDecimalText(record.invest_num_amount),
});

export const toListedBot = (record: unknown): ListedBot | undefined => {
  if (!isRecord(record)) return undefined;
  const { hm_order_type: type, user_id, base, base_list, leverage } = record;
  const id = toOptionalText(record.hm_order_id);
  if (!id || !isOrderType(type)) return undefined;
  const bases: unknown[] = Array.isArray(base_list) && base_list.length ? base_list : [base];
  const coin = toOptionalText(record.investment_token) ?? '';
  // Prices of coin-margined pairs are displayed inverted, which also reverses the direction.
  const displayedPairs = bases
    .flatMap((tradedCoin) => toOptionalText(tradedCoin) ?? [])
    .map((tradedCoin) =>
      displayedPairAndTrend(tradedCoin, toOptionalText(record.quote) ?? coin, toOptionalText(record.trend)),
    );
  return {
    id,
    type,
    name: cleanName(toOptionalText(record.bot_name) ?? ''),
    leader: toPerson(record, user_id),
    coins: displayedPairs.map(({ base: tradedCoin }) => tradedCoin),
    coin,
    startTime: toTimestamp(record.order_create_time),
    returnRate: toNumberOrNaN(record.rota),
    ...toCounts(record),
    isFutures: record.trade_type === 'futures',
    trend: Object.values(GridFuturesTrend).find(
      (trend) => trend === (displayedPairs[0]?.trend ?? record.trend),
    ),
    customType: toOptionalText(record.custom_type),
    leverage: toNumberOrZero(leverage) > 0 ? String(toNumberOrZero(leverage)) : undefined,
    signalEnd: toNumberOrZero(toTimestamp(record.signal_expired_at)),
    category: toOptionalText(record.cate_type),
    isTop: flag().read(record.is_top),
    isHidden: flag().read(record.is_hidden),
    isCopied: flag().read(record.is_copy_trade),
  };
};

/** A promotion in the feed. */
export interface Offer extends ActivityContent {
  image?: string;
}

const toOffer = (record: unknown): Offer | undefined => {
  const content = readActivityContent(record);
  return content && { ...content, image: isRecord(record) ? trustedImageUrls([record.image])[0] : undefined };
};

/** A post about a published bot, or an action on it, such as an added investment. */
export interface BotPost {
  /** The entry in the form that post cards show, without its action. */
  post: Post;
  entry: FeedEntry;
  /** The author owns the bot. Known even if its type isn't, in which case `bot` is undefined. */
  isLeader: boolean;
  bot?: ListedBot;
}

const toBotPost = (record: Data): BotPost | undefined => {
  const entry = toFeedEntry(record);
  const { id, ...postData } = entry;
  const bot = toListedBot(record.trading_bot_data);
  const { user_id } = toRecordOrEmpty(record.trading_bot_data);
  return id
    ? {
        post: {
          ...postData,
          title: '',
          attached: bot ? { bot: { id: bot.id, type: bot.type } } : {},
        },
        entry,
        isLeader: entry.author.id !== '' && entry.author.id === toOptionalText(user_id),
        bot,
      }
    : undefined;
};

interface IntroducedExpert extends Person {
  introduction: string;
  followers: number;
}

/** Data of each type of entry. */
interface FeedData {
  trading_bot: ListedBot;
  trading_bot_feed: BotPost;
  /** A promotion, or a live session. `endTime` is in milliseconds, `NaN` if the server omits it. */
  activity: Offer & { isLive: boolean; endTime: number };
  activity_list: readonly Offer[];
  /** A promoted bot. */
  special: Offer & { bot: ListedBot };
  kol_info: IntroducedExpert;
}
type CopyFeedItemType = keyof FeedData;

/** An entry of a feed. */
export type FeedItem<Type extends CopyFeedItemType = CopyFeedItemType> = {
  [Kind in Type]: { key: string; type: Kind; data: FeedData[Kind] };
}[Type];

const item = <Type extends CopyFeedItemType>(type: Type, id: string, data: FeedData[Type]) => ({
  key: `${type}/${id}`,
  type,
  data,
});

const readers: { [Type in CopyFeedItemType]: (data: Data) => FeedItem<Type> | undefined } = {
  trading_bot: (data) => {
    const bot = toListedBot(data);
    return bot && item('trading_bot', bot.id, bot);
  },
  trading_bot_feed: (data) => {
    const postData = toBotPost(data);
    return postData && item('trading_bot_feed', postData.post.topic.id, postData);
  },
  activity: (data) => {
    const offer = toOffer(data);
    const live = { isLive: flag().read(data.is_live), endTime: toTimestamp(data.end_time) };
    return offer && item('activity', `${offer.url}/${offer.title}`, { ...offer, ...live });
  },
  // The data of this type is a list.
  activity_list: ({ list }) => {
    const offers = toRecordList(list).flatMap((offer) => toOffer(offer) ?? []);
    const id = offers.map(({ title }) => title).join('/');
    return offers.length ? item('activity_list', id, offers) : undefined;
  },
  special: (data) => {
    const [offer, bot] = [toOffer(data), toListedBot(data.trading_bot_data)];
    return offer && bot && item('special', bot.id, { ...offer, bot });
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
  typeof type === 'string' && Object.hasOwn(readers, type);

/** Parses an entry. Returns undefined for unknown types, and for entries without the required data. */
export const parseOrderFeedDiscoverData = ({ type, data }: Data): FeedItem | undefined => {
  if (!isKnown(type)) return undefined;
  if (Array.isArray(data)) return readers[type]({ list: data });
  return isRecord(data) ? readers[type](data) : undefined;
};

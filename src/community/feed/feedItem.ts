import { type ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { type FeedEntry, toEntry } from '@/bot/published/actions';
import { shownListed } from '@/bot/read/futuresGridRecord';
import { isOrderKind } from '@/bot/read/innerRecords';
import { type Person, toPerson } from '@/community/people/person';
import { plainName } from '@/community/people/quoted';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import type { Post } from '@/community/posts/post';
import { type ActivityContent, readActivityContent } from '@/component/link/activityContent';
import {
  type Data,
  flag,
  numberOf,
  recordsOf,
  textOf,
  timeOf,
  toDecimalText,
  toNumberOrNaN,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';

/** A published bot, as a feed tells of it: all that its card shows. */
export interface ListedBot {
  id: string;
  type: ExchangeOrderType;
  name: string;
  leader: Person;
  /** What it trades. */
  coins: readonly string[];
  /** What is paid in. */
  coin: string;
  startTime: number;
  /** Of what was invested, 0.05 for 5%; no number where that isn't told. */
  gain: number;
  copies: number;
  /** What all copies hold together, a decimal text. */
  copied: string;
  isFutures: boolean;
  trend?: GridFuturesTrend;
  /** What a futures grid is beside its trend, as "hedging". */
  customType?: string;
  leverage?: string;
  /** Until when copies follow its signals; 0 where that has no end. */
  signalEnd: number;
  /** Among dual investments, which kind. */
  category?: string;
  isTop: boolean;
  isHidden: boolean;
  /** The user has copies of it: their page comes first. */
  isCopied: boolean;
}

export type Counts = Pick<ListedBot, 'copies' | 'copied'>;

/** How often a bot is copied, and with how much. */
export const toCounts = (record: Data): Counts => ({
  copies: toNumberOrNaN(record.invest_num),
  copied: toDecimalText(record.invest_num_amount),
});

export const toListedBot = (record: unknown): ListedBot | undefined => {
  if (!isRecord(record)) return undefined;
  const { hm_order_type: type, user_id, base, base_list, leverage } = record;
  const id = textOf(record.hm_order_id);
  if (!id || !isOrderKind(type)) return undefined;
  const bases: unknown[] = Array.isArray(base_list) && base_list.length ? base_list : [base];
  const coin = textOf(record.investment_token) ?? '';
  const shown = bases
    .flatMap((traded) => textOf(traded) ?? [])
    .map((traded) => shownListed(traded, textOf(record.quote) ?? coin, textOf(record.trend)));
  return {
    id,
    type,
    name: plainName(textOf(record.bot_name) ?? ''),
    leader: toPerson(record, user_id),
    coins: shown.map(({ base: traded }) => traded),
    coin,
    startTime: timeOf(record.order_create_time),
    gain: toNumberOrNaN(record.rota),
    ...toCounts(record),
    isFutures: record.trade_type === 'futures',
    trend: Object.values(GridFuturesTrend).find((trend) => trend === (shown[0]?.trend ?? record.trend)),
    customType: textOf(record.custom_type),
    leverage: numberOf(leverage) > 0 ? String(numberOf(leverage)) : undefined,
    signalEnd: numberOf(timeOf(record.signal_expired_at)),
    category: textOf(record.cate_type),
    isTop: flag().read(record.is_top),
    isHidden: flag().read(record.is_hidden),
    isCopied: flag().read(record.is_copy_trade),
  };
};

/** Something that the exchange, or somebody with it, invites to. */
export interface Offer extends ActivityContent {
  image?: string;
}

const toOffer = (record: unknown): Offer | undefined => {
  const content = readActivityContent(record);
  return content && { ...content, image: isRecord(record) ? trustedImageUrls([record.image])[0] : undefined };
};

/** Something said or done below a published bot, with the bot. */
export interface BotPost {
  post: Post;
  entry: FeedEntry;
  bot?: ListedBot;
}

const toBotPost = (record: Data): BotPost | undefined => {
  const entry = toEntry(record);
  const { id, ...said } = entry;
  const bot = toListedBot(record.trading_bot_data);
  return id
    ? {
        post: {
          ...said,
          title: '',
          attached: bot ? { bot: { id: bot.id, type: bot.type } } : {},
        },
        entry,
        bot,
      }
    : undefined;
};

interface Introduced extends Person {
  introduction: string;
  followers: number;
}

/** What each kind of entry holds. */
interface FeedData {
  trading_bot: ListedBot;
  trading_bot_feed: BotPost;
  activity: Offer & { isLive: boolean; endTime: number };
  activity_list: readonly Offer[];
  special: Offer & { bot: ListedBot };
  kol_info: Introduced;
}
type CopyFeedItemType = keyof FeedData;

/** One entry of a feed, by its kind. */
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
    const said = toBotPost(data);
    return said && item('trading_bot_feed', said.post.topic.id, said);
  },
  activity: (data) => {
    const offer = toOffer(data);
    const live = { isLive: flag().read(data.is_live), endTime: timeOf(data.end_time) };
    return offer && item('activity', `${offer.url}/${offer.title}`, { ...offer, ...live });
  },
  // Its data is a list.
  activity_list: ({ list }) => {
    const offers = recordsOf(list).flatMap((offer) => toOffer(offer) ?? []);
    const id = offers.map(({ title }) => title).join('/');
    return offers.length ? item('activity_list', id, offers) : undefined;
  },
  special: (data) => {
    const [offer, bot] = [toOffer(data), toListedBot(data.trading_bot_data)];
    return offer && bot && item('special', bot.id, { ...offer, bot });
  },
  kol_info: (data) => {
    const person = { ...toPerson(data, data.user_id), isExpert: true };
    const known = {
      introduction: textOf(data.introduction) ?? '',
      followers: toNumberOrNaN(data.follow_num),
    };
    return person.id ? item('kol_info', person.id, { ...person, ...known }) : undefined;
  },
};

const isKnown = (type: unknown): type is CopyFeedItemType =>
  typeof type === 'string' && Object.hasOwn(readers, type);

/** An entry as the servers send it; nothing of a kind that this version doesn't know, nor of one without what it is about. */
export const parseOrderFeedDiscoverData = ({ type, data }: Data): FeedItem | undefined => {
  if (!isKnown(type)) return undefined;
  if (Array.isArray(data)) return readers[type]({ list: data });
  return isRecord(data) ? readers[type](data) : undefined;
};

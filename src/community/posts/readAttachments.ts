import type { BotReference } from '@/bot/published/publishedBot';
import { isOrderType } from '@/bot/read/innerRecords';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { readWebLink } from '@/component/link/webLink';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import { type Data, toNumberOrZero, toOptionalText, toRecordList } from '@/network/answer/fields';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';

/** Terms of a manual dual investment. The investment itself is private, but readers may still buy the same product. */
export interface DualOffer {
  base: string;
  /** Currency of the price index, such as "USDXO" for dollars. */
  quote: string;
  /** The coin that is invested or paid out, other than `base`. */
  currency: string;
  /** Which of the two coins is invested: `base` or `currency`. */
  side: DualCoinType;
  strike: string;
  /** Milliseconds. */
  expireTime: number;
  investTag: DualInvestTag;
}

/** A picture that links to a page or website. */
export interface Activity {
  image: string;
  /** "app": `value` is the name of a page. Otherwise it is an address. */
  openType: string;
  value: string;
}

export interface SharedLink {
  url: string;
  title: string;
}

/** Attachments of a post. For bots, only the id is used: the other details come from the author and may be false. */
export interface PostAttachments {
  bot: BotReference;
  /** `shareId`: gives access to the bot's settings. */
  dualBot: BotReference & { shareId: string };
  dualOrder: DualOffer;
  activity: Activity;
  link: SharedLink;
}
type Kind = keyof PostAttachments;

/** Parses JSON written by another user. Returns an empty record if it is invalid. */
const readJson = (value: unknown): Data => {
  const data = typeof value === 'string' ? parseStored<unknown>(value) : undefined;
  return isRecord(data) ? data : {};
};

/** Order type of dual investments in posts. */
export const dualOrderType = 'structured';

/** Order of a post, with the parsed details of its type. */
type Params = Data & { details: Data };

const toBotReference = (id: unknown, type: unknown): BotReference | undefined =>
  typeof id === 'string' && /^[\w-]+$/.test(id) && isOrderType(type) ? { id, type } : undefined;

/** Accepts only short codes, as authors could otherwise show any sentence on the app's own cards. */
const coinOf = (coin: unknown): string | undefined => {
  const code = toOptionalText(coin);
  return code && /^[\w.-]{1,16}$/.test(code) ? code : undefined;
};

/** Upper limits for valid prices and dates. The latter is the maximum of `Date`. */
const [highestPrice, latestTime] = [1e12, 8.64e15];

/** Each reads one kind of attachment from the post's order (`params`) or its other data (`extra`). */
const readers: { [Name in Kind]: (params: Params, extra: Data) => PostAttachments[Name] | undefined } = {
  bot: ({ order_id, order_type }) => toBotReference(order_id, order_type),
  dualBot: ({ order_id, order_type, details }) => {
    const shareId = toOptionalText(details.orderShareId);
    const bot = order_type === dualOrderType && shareId ? toBotReference(order_id, 'dual_auto') : undefined;
    return bot && shareId ? { ...bot, shareId } : undefined;
  },
  dualOrder: ({ order_type, pairs, details }) => {
    const { orderShareId, strike, expire_time, invest_tag, dual_type, dual_quote } = details;
    const [pair] = toRecordList(pairs);
    const base = coinOf(pair?.base);
    // Dual investments call the second coin of the pair `currency`. Their `quote` is the currency of the price index.
    const currency = coinOf(pair?.quote);
    const quote = coinOf(dual_quote);
    const [price, expireTime] = [toNumberOrZero(strike), toNumberOrZero(expire_time)];
    // With `orderShareId`, the post shares a bot: see `dualBot`.
    if (order_type !== dualOrderType || orderShareId || !base || !currency || !quote) return undefined;
    if (!(price > 0 && price < highestPrice && expireTime > 0 && expireTime < latestTime)) return undefined;
    return {
      base,
      currency,
      quote,
      side: dual_type === DualCoinType.base ? DualCoinType.base : DualCoinType.currency,
      strike: String(price),
      expireTime,
      investTag: Object.values(DualInvestTag).find((tag) => tag === invest_tag) ?? DualInvestTag.dualCoin,
    };
  },
  activity: ({ order_type, details }) => {
    const [image] = trustedImageUrls([details.image]);
    if (order_type !== 'activity' || !image) return undefined;
    return {
      image,
      openType: toOptionalText(details.openType) ?? '',
      value: toOptionalText(details.value) ?? '',
    };
  },
  link: (_, { shareUrlInf }) => {
    const { url, urlTitle } = isRecord(shareUrlInf) ? shareUrlInf : {};
    const link = readWebLink(url);
    return link && { url: link.href, title: toOptionalText(urlTitle) ?? '' };
  },
};

/** Reads the attachments of a post, by kind. Invalid ones are omitted. */
export const readAttachments = ({ order_params, extra }: Data): Partial<PostAttachments> => {
  const hasOrder = isRecord(order_params) && Array.isArray(order_params.pairs) && order_params.order_type;
  const params = hasOrder ? order_params : {};
  const order = { ...params, details: readJson(params.extra_params) };
  const extraData = readJson(extra);
  return Object.fromEntries(
    Object.entries(readers).flatMap(([kind, read]) => {
      const value = read(order, extraData);
      return value ? [[kind, value]] : [];
    }),
  );
};

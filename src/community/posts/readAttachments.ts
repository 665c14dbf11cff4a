import type { Named } from '@/bot/published/publishedBot';
import { isOrderKind } from '@/bot/read/innerRecords';
import { trustedImageUrls } from '@/community/people/trustedImageUrls';
import { readWebLink } from '@/component/link/webLink';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import { type Data, numberOf, recordsOf, textOf } from '@/network/answer/fields';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';

/** A dual investment that was made by hand. Nobody else can read it, but its product may still be there. */
export interface DualOffer {
  base: string;
  quote: string;
  currency: string;
  side: DualCoinType;
  strike: string;
  /** Milliseconds. */
  expireTime: number;
  investTag: DualInvestTag;
}

/** A picture that leads somewhere. */
export interface Activity {
  image: string;
  openType: string;
  value: string;
}

export interface SharedLink {
  url: string;
  title: string;
}

/** What readers get with a post. Of bots only the id counts: their authors can say anything about them. */
export interface Attached {
  bot: Named;
  /** `shareId`: by which others can read its settings. */
  dualBot: Named & { shareId: string };
  dualOrder: DualOffer;
  activity: Activity;
  link: SharedLink;
}
type Kind = keyof Attached;

/** JSON that somebody else has written. */
const readJson = (value: unknown): Data => {
  const data = typeof value === 'string' ? parseStored<unknown>(value) : undefined;
  return isRecord(data) ? data : {};
};

/** What posts call the order of a dual investment. */
export const structured = 'structured';

/** What a post says of its order, with the details that depend on the kind. */
type Params = Data & { details: Data };

const named = (id: unknown, type: unknown): Named | undefined =>
  typeof id === 'string' && /^[\w-]+$/.test(id) && isOrderKind(type) ? { id, type } : undefined;

/** A coin is a short code: anything else would be its author's own sentence on a card of ours. */
const coinOf = (coin: unknown): string | undefined => {
  const code = textOf(coin);
  return code && /^[\w.-]{1,16}$/.test(code) ? code : undefined;
};

/** No price has more digits, and no date lies beyond. */
const [highestPrice, latestTime] = [1e12, 8.64e15];

const readers: { [Name in Kind]: (params: Params, extra: Data) => Attached[Name] | undefined } = {
  bot: ({ order_id, order_type }) => named(order_id, order_type),
  dualBot: ({ order_id, order_type, details }) => {
    const shareId = textOf(details.orderShareId);
    const bot = order_type === structured && shareId ? named(order_id, 'dual_auto') : undefined;
    return bot && shareId ? { ...bot, shareId } : undefined;
  },
  dualOrder: ({ order_type, pairs, details }) => {
    const { orderShareId, strike, expire_time, invest_tag, dual_type, dual_quote } = details;
    const [pair] = recordsOf(pairs);
    const [base, currency, quote] = [pair?.base, pair?.quote, dual_quote].map(coinOf);
    const [price, expireTime] = [numberOf(strike), numberOf(expire_time)];
    if (order_type !== structured || orderShareId || !base || !currency || !quote) return undefined;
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
    return { image, openType: textOf(details.openType) ?? '', value: textOf(details.value) ?? '' };
  },
  link: (_, { shareUrlInf }) => {
    const { url, urlTitle } = isRecord(shareUrlInf) ? shareUrlInf : {};
    const link = readWebLink(url);
    return link && { url: link.href, title: textOf(urlTitle) ?? '' };
  },
};

/** What is attached to a post, by its kind. What can't be read is left out. */
export const readAttachments = ({ order_params, extra }: Data): Partial<Attached> => {
  const hasOrder = isRecord(order_params) && Array.isArray(order_params.pairs) && order_params.order_type;
  const params = hasOrder ? order_params : {};
  const [order, more] = [{ ...params, details: readJson(params.extra_params) }, readJson(extra)];
  return Object.fromEntries(
    Object.entries(readers).flatMap(([kind, read]) => {
      const value = read(order, more);
      return value ? [[kind, value]] : [];
    }),
  );
};

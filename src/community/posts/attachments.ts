import { map, type Observable, of } from 'rxjs';
import type { Named } from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isOrderKind } from '@/bot/read/innerRecords';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { readWebLink } from '@/component/link/webLink';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { DualCoinType, DualInvestTag, type DualOrder } from '@/earn/dual/terms';
import { type Data, numberOf, recordsOf, textOf } from '@/network/answer/fields';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';
import { ourPictures } from '@/community/people/ourPictures';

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

/** What authors attach. */
interface Own {
  bot: Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'>;
  dualBot: DualAutoBotOrder;
  dualOrder: DualOrder;
  /** Its address is a page of the app, or on the web. */
  activity: { image: string; url: string };
  link: SharedLink;
}

/** JSON that somebody else has written. */
const readJson = (value: unknown): Data => {
  const data = typeof value === 'string' ? parseStored<unknown>(value) : undefined;
  return isRecord(data) ? data : {};
};

const orderParams = (type: string, id: string, pair: object | undefined, extra: object) => ({
  order_params: {
    pairs: pair ? [pair] : [],
    order_type: type,
    order_id: id,
    extra_params: JSON.stringify(extra),
  },
});

/** Others can read a bot from the moment on at which its owner asks how it is shared. */
const shareOf = (id: string, type: string) => GridV4FuturesShareRatio.getOrderShareInfo(id, type);

const structured = 'structured';

const getContentPostStructuredOrderParams = (order: DualOrder) => {
  const { base, currency, client_dual_id, expire_time, strike, invest_tag, dual_type, quote } = order;
  return orderParams(
    structured,
    client_dual_id,
    { base, quote: currency },
    { expire_time, strike, invest_tag, dual_type, dual_quote: quote },
  );
};

const getDualAutoOrderPostParams = (bot: DualAutoBotOrder, orderShareId: unknown) => {
  const { base, currency, hm_order_id, current_dual_type: dual_type, sub_order_type } = bot;
  return orderParams(
    structured,
    hm_order_id,
    { base, quote: currency },
    { orderShareId, dual_type, sub_order_type },
  );
};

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
    const [image] = ourPictures([details.image]);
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
export const readAttached = ({ order_params, extra }: Data): Partial<Attached> => {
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

/** The fields of a post that hold what its author attaches. What others need for it is made ready on the way. */
export const toWire: { [Name in keyof Own]: (own: Own[Name]) => Observable<Data> } = {
  bot: ({ id, orderType, base, quote }) =>
    shareOf(id, orderType).pipe(map(() => orderParams(orderType, id, { base, quote }, {}))),
  dualBot: (bot) =>
    shareOf(bot.hm_order_id, 'dual_auto').pipe(
      map(({ shared_id }) => getDualAutoOrderPostParams(bot, shared_id)),
    ),
  dualOrder: (order) => of(getContentPostStructuredOrderParams(order)),
  activity: ({ image, url }) =>
    of(
      orderParams('activity', '', undefined, {
        image,
        openType: /^https:/i.test(url) ? 'webview' : 'app',
        value: url,
      }),
    ),
  link: ({ url, title }) => of({ extra: JSON.stringify({ shareUrlInf: { url, urlTitle: title } }) }),
};

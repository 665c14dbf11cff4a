import { map, type Observable, of } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import type { Data } from '@/network/answer/fields';
import { dualOrderType, type SharedLink } from './readAttachments';

/** What authors can attach. */
interface AttachmentSources {
  bot: Pick<ExchangeOrder, 'id' | 'orderType' | 'base' | 'quote'>;
  dualBot: DualAutoBotOrder;
  dualOrder: DualOrder;
  /** `url`: a web address, or the name of a page. */
  activity: { image: string; url: string };
  link: SharedLink;
}

const orderParams = (type: string, id: string, pair: object | undefined, extra: object) => ({
  order_params: {
    pairs: pair ? [pair] : [],
    order_type: type,
    order_id: id,
    extra_params: JSON.stringify(extra),
  },
});

/** Requests the share settings of a bot. This also makes the bot readable for others. */
const makeShareable = (id: string, type: string) => GridV4FuturesShareRatio.getOrderShareInfo(id, type);

/** `currency` is the coin that is invested or paid out, and `quote` the currency of the price index. */
const dualOrderParams = (order: DualOrder) => {
  const { base, currency, client_dual_id, expire_time, strike, invest_tag, dual_type, quote } = order;
  return orderParams(
    dualOrderType,
    client_dual_id,
    { base, quote: currency },
    { expire_time, strike, invest_tag, dual_type, dual_quote: quote },
  );
};

/** Dual bots have the same `order_type` as single investments. `orderShareId` marks them, and gives access to their settings. */
const dualBotParams = (bot: DualAutoBotOrder, orderShareId: unknown) => {
  const { base, currency, hm_order_id, current_dual_type: dual_type, sub_order_type } = bot;
  return orderParams(
    dualOrderType,
    hm_order_id,
    { base, quote: currency },
    { orderShareId, dual_type, sub_order_type },
  );
};

/** Creates the fields of a post for an attachment, which `readAttachments.ts` parses. Makes attached bots readable for others. */
export const writeAttachment: {
  [Name in keyof AttachmentSources]: (source: AttachmentSources[Name]) => Observable<Data>;
} = {
  bot: ({ id, orderType, base, quote }) =>
    makeShareable(id, orderType).pipe(map(() => orderParams(orderType, id, { base, quote }, {}))),
  dualBot: (bot) =>
    makeShareable(bot.hm_order_id, 'dual_auto').pipe(map(({ shared_id }) => dualBotParams(bot, shared_id))),
  dualOrder: (order) => of(dualOrderParams(order)),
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

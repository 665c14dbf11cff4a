// Creates the attachments of simulated posts.

import { day } from '../../core/spans';
import { recordOf } from '../../exchange/bots/bot';
import type { JsonObject } from '../../market/wire';
import type { CommunityContext } from '../records';

// The `attach…` functions return the `order_params` of a post, `linkTo` returns its `extra`.

/** Returns the first bot that the user shares. */
const botOf = ({ exchange }: CommunityContext, userId: string) => {
  const bot = exchange.holdings.of(userId).find(({ share }) => share);
  if (!bot) throw new Error(`${userId} runs nothing`);
  return bot;
};

/** Attaches the bot of an expert. `base` replaces its coin, for a fraudulent post that shows another one. */
export const attachBot = (context: CommunityContext, userId: string, base?: string): JsonObject => {
  const { id, kind, pair } = botOf(context, userId);
  return {
    pairs: [{ base: base ?? pair.base, quote: pair.quote }],
    order_type: kind.type,
    order_id: id,
    extra_params: '{}',
  };
};

/** Attaches an expert's dual investment bot. It must be the first bot that the expert shares. */
export const attachDualBot = (context: CommunityContext, userId: string): JsonObject => {
  const bot = botOf(context, userId);
  const { base, currency, current_dual_type: dual_type, sub_order_type } = recordOf(bot);
  const extra = { orderShareId: bot.share?.id, dual_type, sub_order_type };
  return {
    pairs: [{ base, quote: currency }],
    order_type: 'structured',
    order_id: bot.id,
    extra_params: JSON.stringify(extra),
  };
};

/** Attaches a manual order. Its id is made up, as other users can't read it: the app finds the same product by the terms. */
export const attachDualOrder = ({ exchange }: CommunityContext, postedAt: number): JsonObject => {
  const pair = exchange.market.find('BTC/USDT');
  const price = pair ? exchange.market.price(pair, postedAt) : 0;
  const extra = {
    // Dual investments end at 08:00 UTC.
    expire_time: (Math.floor(postedAt / day) + 4) * day + day / 3,
    strike: String(Number((price * 0.96).toPrecision(3))),
    invest_tag: 'dualCoin',
    dual_type: 'DUAL_CURRENCY',
    // The dollar of index prices, which isn't a coin.
    dual_quote: 'USDXO',
  };
  return {
    pairs: [{ base: 'BTC', quote: 'USDT' }],
    order_type: 'structured',
    order_id: `dual${postedAt}`,
    extra_params: JSON.stringify(extra),
  };
};

/** Attaches an image that opens `value`: a page of the app for the type "app", an address for "webview". */
export const attachActivity = (image: string, openType: string, value: string): JsonObject => ({
  pairs: [],
  order_type: 'activity',
  order_id: '',
  extra_params: JSON.stringify({ image, openType, value }),
});

export const linkTo = (url: string, urlTitle: string) => JSON.stringify({ shareUrlInf: { url, urlTitle } });

// Requests and responses of the real services for the home page.
// No real server has confirmed yet what is "assumed".

import { coinAmount, multiple, price, ratio, signed } from './amounts';
import { feedItem } from './community';
import { type Contracts, type Proof } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { publishedBot } from './published';
import {
  anyObject,
  anyText,
  boolean,
  clientId,
  cursor,
  decimalText,
  id,
  integer,
  text,
  textList,
  timestampMs,
} from './values';

const optionalAccess: Proof[] = ['Access', 'None'];
const clientIdField = { client_order_id: optional(clientId) };
const bot = { hm_order_id: text, hm_order_type: text };

// url is a page of the app or a web address.
export const offer = allAssumed({
  title: anyText,
  content: optional(anyText),
  image: optional(anyText),
  url: optional(anyText),
});

export const messageKinds = oneOf(
  'announcement',
  'system_msg',
  'activity_msg',
  'future_trade',
  'bot_msg',
  'hot_copy',
  'copy_motion',
  'financial_motion',
  'market_remind',
  'account_operation',
  'interaction_msg',
  'extra',
  'trelm_tx_switch',
  'velkor_card',
);
// Unread messages have a read_timestamp of 0. location is a link to open. Without it, the page in uri opens, with the other
// fields of uri as parameters.
const message = {
  message_id: text,
  title: anyText,
  content: anyText,
  location: optional(anyText),
  message_type: messageKinds,
  message_level: optional(anyText),
  uri: optional({ page: anyText, messageId: anyText, ...anyFields }),
  read_timestamp: integer,
  create_timestamp: timestampMs,
  ...anyFields,
};
const page = { limit: optional(integer), page_token: optional(text) };

const feed = oneOf(
  { type: 'trading_bot', data: publishedBot },
  { type: 'trading_bot_feed', data: feedItem },
  {
    type: 'activity',
    data: {
      ...offer,
      ...allAssumed({
        start_time: optional(timestampMs),
        end_time: optional(timestampMs),
        is_live: optional(boolean),
      }),
    },
  },
  { type: 'activity_list', data: listOf(offer) },
  { type: 'special', data: { ...offer, trading_bot_data: publishedBot } },
  {
    type: 'kol_info',
    data: allAssumed({
      user_id: text,
      nickname: anyText,
      head_path: optional(anyText),
      introduction: optional(anyText),
      follow_num: optional(integer),
    }),
  },
);

const period = { rota_period: oneOf('ROTA_RANK_24H', 'ROTA_RANK_7D') };
// rota is the return within the period.
const rankedBot = {
  ...bot,
  ...period,
  trade_type: assumed(oneOf('spot', 'futures')),
  base: text,
  quote: text,
  leverage: optional(multiple),
  ...allAssumed({
    trend: optional(anyText),
    bot_name: optional(anyText),
    rota: signed(ratio),
    status: oneOf('open', 'close'),
  }),
  order_create_time: timestampMs,
  is_user_follow: boolean,
  ...anyFields,
};

export const home: Contracts = {
  // Shortcuts in the user's order. kingkong_config is missing until the user saves them.
  'GET balanceApiHostV2/kingkong': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    query: {},
    response: { kingkong_config: optional(listOf({ tag: text, ...anyFields })), ...anyFields },
  },
  'POST balanceApiHostV2/kingkong': {
    tokens: 'AccessAndSpot',
    body: { kingkong_config: optional(listOf({ tag: text, ...anyFields })), ...anyFields },
  },

  'GET kolTApi/notification_list': {
    tokens: 'Access',
    query: { group: optional(messageKinds), ...page },
    response: { list: optional(listOf(message)), next_page_token: optional(cursor), ...anyFields },
  },
  'GET kolTApi/notification_group': {
    tokens: 'Access',
    query: {},
    response: {
      list: assumed(
        listOf({
          group: assumed(messageKinds),
          unread_count: assumed(integer),
          latest: assumed(optional(message)),
        }),
      ),
    },
  },
  'POST kolTApi/notification_read': { tokens: 'Access', body: { message_id: text } },
  // Without a group, all messages are marked as read.
  'POST kolTApi/notification_all_read': { tokens: 'Access', body: { group: optional(messageKinds) } },
  'GET kolTApi/announcement_list': {
    tokens: 'Access',
    query: page,
    response: {
      list: optional(
        listOf({
          content_id: text,
          title: anyText,
          content: anyText,
          summary: optional(anyText),
          location: optional(anyText),
          timestamp: timestampMs,
          ...anyFields,
        }),
      ),
      next_page_token: optional(cursor),
      announcement_unread_count: optional(integer),
      read_announcement_timestamp: optional(integer),
      ...anyFields,
    },
  },
  // The app shows the first popup that the user has not seen. It has one or two buttons.
  'GET kolTApi/popup_ads': {
    query: { app_lang: text },
    response: {
      list: assumed(
        listOf({
          popup_id: assumed(text),
          ...offer,
          ...allAssumed({
            start_time: optional(timestampMs),
            end_time: optional(timestampMs),
            actions: optional(listOf({ title: text, url: optional(anyText) })),
          }),
        }),
      ),
    },
  },
  // An offer for newcomers by language, such as `de`. `default` applies to all other languages.
  'GET configHost/home_guide_activity.json': {
    tokens: 'None',
    query: {},
    response: { default: optional(offer), ...anyFields },
  },

  // reg_time is in seconds.
  'GET activityApiHost/activity_banner/latest': {
    tokens: optionalAccess,
    query: { app_lang: text, reg_time: optional(integer) },
    response: {
      top_banner_list: assumed(optional(listOf({ banner_id: assumed(text), ...offer }))),
      ...anyFields,
    },
  },
  // Coupon for trading with the exchange's money. Empty if none is available.
  'GET activityApiHost/prop_trading/coupon/auto/info': {
    tokens: 'Spot',
    query: {},
    response: {
      coupon: assumed(
        optional(
          allAssumed({
            coupon_id: text,
            coupon_type: oneOf('EXPERIENCE', 'DEDUCTION', 'DISCOUNT'),
            plan_mod: oneOf('NORMAL', 'HARD'),
            amount: coinAmount,
            coin: text,
            start_time: timestampMs,
            end_time: timestampMs,
            left_count: integer,
            is_collected: boolean,
          }),
        ),
      ),
    },
  },
  // The message of a rejection contains one of six reasons: see `problemOf` in home/couponService.ts.
  'POST activityApiHost/prop_trading/coupon/auto/collect': {
    tokens: 'Spot',
    body: { coupon_id: assumed(text), ...clientIdField },
  },

  // Prices of the last 24 hours at regular intervals, the oldest first.
  'POST kolPApi/kline/home_hot_klines': {
    tokens: 'None',
    body: { list: listOf({ base: text, quote: text }) },
    response: {
      list: assumed(listOf({ ...allAssumed({ base: text, quote: text, prices: anyObject }), ...anyFields })),
      ...anyFields,
    },
  },

  // The expert who invited the user, if any.
  'GET kolFApi/binding_kol': {
    tokens: 'Access',
    query: {},
    response: { binding_kol_id: optional(id), ...anyFields },
  },
  // The last page has no next_page_token, or 0. Only signed-in users have a subscribed feed.
  'GET kolFApi/discover_feed': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { sort: oneOf('beginner', 'kol', 'hot', 'subscribed'), ...page },
    response: { list: listOf(feed), next_page_token: optional(cursor) },
  },
  // hm_order_ids are separated by commas. list is an object with the bot ids as keys.
  'GET kolFApi/discover_feed_list': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { hm_order_ids: text, limit: integer },
    response: { list: anyFields },
  },
  'GET kolFApi/discover_bot_detail': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { hm_order_ids: text },
    response: { list: anyFields },
  },
  // Only for moderators. pushTop pins a bot in the list of all bots, new_home_kol_trading_bot_push in the feed of experts.
  'POST kolFApi/setting_top': {
    isPathAssumed: true,
    tokens: 'Access',
    body: {
      action: oneOf(
        'pushTop',
        'unPushTop',
        'new_home_kol_trading_bot_push',
        'un_new_home_kol_trading_bot_push',
      ),
      ...bot,
      ...clientIdField,
    },
  },
  'POST kolFApi/setting_hidden': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { ...bot, is_hidden: boolean, ...clientIdField },
  },

  'GET kolPApi/homepage/rota_list': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { ...period, trade_type: optional(oneOf('spot', 'futures')), ...page },
    response: { list: listOf(rankedBot), next_page_token: optional(cursor) },
  },
  'GET kolPApi/homepage/rota_follow_list': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { trade_type: optional(oneOf('spot', 'futures')) },
    response: { list: listOf(rankedBot) },
  },
  'POST kolPApi/homepage/rota_follow': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { ...bot, ...period, ...clientIdField },
  },
  // hm_order_ids is a list here.
  'POST kolPApi/homepage/rota_unfollow': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { hm_order_ids: textList, ...period, ...clientIdField },
  },

  // Prediction markets. condition_alias is the name of a candidate, token_alias the same with _yes or _no. Prices are between 0
  // and 1 USDT.
  'GET predictHost/markets_noauth': {
    tokens: 'None',
    query: {},
    response: {
      list: assumed(
        listOf(
          allAssumed({
            condition_alias: text,
            title: anyText,
            end_time: timestampMs,
            url: text,
            tokens: listOf({ token_alias: text, outcome: oneOf('Yes', 'No'), price: price }),
          }),
        ),
      ),
      ...anyFields,
    },
  },
  'GET predictHost/order': {
    tokens: 'None',
    query: { order_id: text },
    response: {
      ...allAssumed({
        order_id: text,
        token_alias: text,
        status: text,
        amount: coinAmount,
        shares: decimalText,
        price: price,
        profit: optional(signed(coinAmount)),
        create_time: timestampMs,
      }),
      ...anyFields,
    },
  },
};

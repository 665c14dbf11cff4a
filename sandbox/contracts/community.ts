// Requests and responses of the real community services.
// No real server has confirmed yet what is "assumed".

import { coinAmount, multiple, price } from './amounts';
import { type Contracts, type Proof, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import { publishedBot } from './published';
import { anyText, boolean, clientId, cursor, integer, text, textList, timestampMs } from './values';

const clientIdField = { client_order_id: optional(clientId) };
// Guests can send these requests, too. is_like is false for them.
const optionalAccess: Proof[] = ['Access', 'None'];

// head_path is relative to avatarHost.
const author = allAssumed({ nickname: anyText, head_path: optional(anyText), is_kol: optional(boolean) });
const likes = { is_like: optional(boolean), like_count: optional(integer) };

// Images are URLs of uploads. extra_params and extra are JSON texts. Activities have no pairs and no order_id.
const orderParams = {
  pairs: listOf({ base: text, quote: text }),
  order_type: text,
  order_id: anyText,
  extra_params: optional(anyText),
};
const post = {
  content_id: text,
  kol_user_id: text,
  ...author,
  timestamp: optional(timestampMs),
  content: optional(anyText),
  title: optional(anyText),
  image: optional(anyText),
  is_announcer: optional(boolean),
  is_like: optional(boolean),
  like_num: optional(integer),
  comment_num: optional(integer),
  comment_status: optional(oneOf('enable', 'disable')),
  order_params: optional(orderParams),
  extra: optional(anyText),
  ...anyFields,
};
// note is the text for opening the position, close_note the one for closing it. order_id is only set if a bot trades the signal.
const signal = {
  signal_time: timestampMs,
  content_id: assumed(text),
  user_id: assumed(text),
  ...author,
  ...allAssumed({
    signal_status: oneOf('open', 'closed'),
    note: optional(anyText),
    close_note: optional(anyText),
    close_time: optional(timestampMs),
    base: text,
    quote: text,
    trend: optional(oneOf('long', 'short')),
    leverage: optional(multiple),
    price: price,
    close_price: optional(price),
    is_like: optional(boolean),
    like_num: optional(integer),
    comment_num: optional(integer),
    order_type: optional(text),
    order_id: optional(anyText),
  }),
  ...anyFields,
};
// The next request sends next_page_timestamp back unchanged. 0 means that there are no more pages.
const posts = {
  results: optional(
    listOf(
      oneOf(
        { type: 'follow_signal_info', timestamp: timestampMs, result: signal },
        { type: 'kol_content_info', timestamp: timestampMs, result: post },
      ),
    ),
  ),
  next_page_timestamp: integer,
};

const comment = {
  comment_id: text,
  user_id: text,
  ...author,
  content: assumed(text),
  create_time: assumed(timestampMs),
  ...likes,
  reply_to: assumed(optional(allAssumed({ comment_id: text, nickname: anyText }))),
  ...anyFields,
};
// An action of a leader, a comment on a bot, or an action with the leader's comment. action is only set for actions, content only
// for comments.
export const feedItem = {
  feed_id: text,
  obj_type: optional('ORDER_FEED'),
  user_id: text,
  ...allAssumed({
    nickname: optional(anyText),
    head_path: optional(anyText),
    is_kol: optional(boolean),
    create_time: timestampMs,
  }),
  action: optional(oneOf('create', 'open', 'close', 'invest_in')),
  investment_amount: optional(coinAmount),
  investment_token: optional(text),
  large_amount_threshold: optional(coinAmount),
  bot_name: optional(anyText),
  content: assumed(optional(anyText)),
  images: assumed(optional(textList)),
  ...likes,
  comment_count: assumed(optional(integer)),
  comment_status: optional(oneOf('enable', 'disable')),
  comment_list: optional(listOf(comment)),
  trading_bot_data: optional(publishedBot),
  ...anyFields,
};
// Flags are omitted instead of being sent as false.
const feedQuery = {
  hm_order_id: text,
  order_feed_type: assumed(optional('follow')),
  is_publisher: optional(true),
  need_comment_list: optional(true),
  with_deleted: optional(true),
  page_token: optional(text),
  limit: optional(integer),
};

// Posts and signals are COMMUNITY_CONTENT with a content_id. Comments on bots are ORDER_FEED with a feed_id.
const target = oneOf('ORDER_FEED', 'COMMUNITY_CONTENT');
// Optional measures against the author of a deleted text: deletes all of their comments, bans them from commenting.
const moderatorActions = { del_user_comment: boolean, frozen_comment: boolean };

export const community: Contracts = {
  // type selects recommended posts, those of followed users, or announcements. timestamp is next_page_timestamp of the last
  // response. query_langs are separated by commas.
  'GET kolApiHost/content_list': {
    tokens: optionalAccess,
    query: {
      limit: integer,
      type: oneOf('find', 'follow', 'notice'),
      timestamp: optional(integer),
      query_langs: text,
    },
    response: posts,
  },
  // Posts of one expert in all languages.
  'GET kolApiHost/kol_content_list': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { kol_id: text, limit: integer, timestamp: optional(integer) },
    response: posts,
  },
  'GET kolApiHost/content': {
    tokens: 'Access',
    query: { content_type: oneOf('kol_content_info', 'follow_signal_info'), content_id: text },
    response: oneOf(signal, post),
  },
  'POST kolApiHost/content': {
    tokens: 'Access',
    body: {
      content: anyText,
      title: optional(text),
      image: optional(text),
      order_params: optional(orderParams),
      extra: optional(text),
      ...clientIdField,
    },
    response: { content_id: assumed(text), ...anyFields },
  },
  // A JPEG in Base64, like the user's avatar.
  'POST kolApiHost/image': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { image: text, ...clientIdField },
    response: { url: assumed(text) },
  },
  'GET kolApiHost/image/{id}': unchecked,

  'GET kolApiHost/kol_info/{id}': {
    tokens: 'None',
    query: {},
    response: { like_num: optional(integer), follow_num: optional(integer), ...anyFields },
  },
  // Without publish_type, posts and bots of the expert are public.
  'GET kolApiHost/kol_detail': {
    tokens: optionalAccess,
    query: { kol_id: text },
    response: {
      is_follow: optional(boolean),
      kol_data: optional({
        user_id: text,
        ...author,
        ...allAssumed({
          introduction: optional(anyText),
          links: optional(listOf({ type: text, url: text })),
          publish_type: optional(oneOf('postAndShowOrder', 'postAndNotShowOrder')),
        }),
        ...anyFields,
      }),
    },
  },
  // The user's own introduction as an expert, in one language.
  'GET kolApiHost/kol_profile': {
    tokens: 'Access',
    query: { lang: text },
    response: listOf({ lang: text, content: anyText }),
  },
  'POST kolApiHost/kol_profile': {
    tokens: 'Access',
    body: { lang: text, content: anyText, ...clientIdField },
  },
  // Whether the user is an expert.
  'GET kolApiHost/expert/state/': unchecked,
  // Which notifications about an expert the user receives.
  'GET kolApiHost/push_follow': {
    tokens: 'Access',
    query: { kol_id: text },
    response: { list: assumed(listOf(allAssumed({ type: oneOf('post', 'signal', 'bot'), push: boolean }))) },
  },
  'POST kolApiHost/push_follow': {
    tokens: 'Access',
    body: { kol_id: text, type: oneOf('post', 'signal', 'bot'), push: boolean, ...clientIdField },
  },
  // Follows or unfollows the user with this id.
  'POST tradeServiceHost/follow/subscriptions/{id}/': {
    isPathAssumed: true,
    tokens: 'Access',
    body: clientIdField,
  },
  'DELETE tradeServiceHost/follow/subscriptions/{id}/': { tokens: 'Access', query: {} },
  // An expert's public bots.
  'GET kolTApi/kol_trading_bot_list': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: {
      user_id: text,
      status: oneOf('open', 'close'),
      hm_order_type: optional(text),
      limit: optional(integer),
      page_token: optional(text),
    },
    response: {
      results: assumed(
        listOf({
          hm_order_id: text,
          hm_order_type: text,
          hm_order_data: anyFields,
          status: text,
          create_time: timestampMs,
          ...anyFields,
        }),
      ),
      next_page_token: assumed(optional(cursor)),
      ...anyFields,
    },
  },

  // page starts with 1. total is the number of comments on all pages.
  'GET kolCApi/comment_list': {
    tokens: optionalAccess,
    query: {
      obj_id: text,
      obj_type: target,
      page: integer,
      page_size: integer,
      filter_option: optional(anyText),
    },
    response: { list: assumed(listOf(comment)), total: assumed(integer) },
  },
  'POST kolCApi/comment': {
    isPathAssumed: true,
    tokens: 'Access',
    body: {
      obj_id: text,
      obj_type: target,
      content: text,
      reply_comment_id: optional(text),
      ...clientIdField,
    },
    response: comment,
  },
  'DELETE kolCApi/comment': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { comment_id: text, ...moderatorActions },
  },
  'POST kolCApi/comment_like': { isPathAssumed: true, tokens: 'Access', body: { comment_id: text } },
  'DELETE kolCApi/comment_like': { isPathAssumed: true, tokens: 'Access', query: { comment_id: text } },

  // For posts, feed_id is the content_id. The code 50001300 also means success.
  'POST kolFApi/order_feed_like': { tokens: 'Access', body: { feed_id: text, obj_type: optional(target) } },
  'DELETE kolFApi/order_feed_like': {
    tokens: 'Access',
    query: { feed_id: text, obj_type: optional(target) },
  },
  'DELETE kolFApi/order_feed': {
    tokens: 'Access',
    query: { feed_id: text, ...moderatorActions, obj_type: optional(target) },
  },
  'GET kolFApi/order_feed': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { feed_id: text },
    response: feedItem,
  },
  // Comments on a bot. With a feed_id, it adds the leader's comment to an action that has none yet.
  'POST kolFApi/order_feed': {
    isPathAssumed: true,
    tokens: 'Access',
    body: {
      hm_order_id: text,
      hm_order_type: text,
      content: anyText,
      images: optional(textList),
      feed_id: optional(text),
      ...clientIdField,
    },
    response: feedItem,
  },
  // order_feed_list returns the actions in a bot, order_discuss_list the comments on it.
  'GET kolFApi/{order_feed_list|order_discuss_list}': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: feedQuery,
    response: {
      list: optional(listOf(feedItem)),
      total: integer,
      next_page_token: optional(cursor),
      ...anyFields,
    },
  },
  // The user's own actions in a bot that have no comment yet.
  'GET kolFApi/order_feed_wait_list': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { hm_order_id: text, hm_order_type: text },
    response: { list: optional(listOf(feedItem)), ...anyFields },
  },
  // Missing permissions are not granted.
  'GET kolFApi/permission_list': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      feed_home_page: optional(boolean),
      feed_delete: optional(boolean),
      feed_push_hot: optional(boolean),
      feed_push_hot_comment: optional(boolean),
      bot_push_top: optional(boolean),
      push_comment_to_top: optional(boolean),
      bot_push_hide: optional(boolean),
      feed_delete_for_ban_user: optional(boolean),
      new_home_kol_feed_push: optional(boolean),
      new_home_kol_trading_bot_push: optional(boolean),
      community_push_top: optional(boolean),
      symbol_discuss_push_top: optional(boolean),
      ...anyFields,
    },
  },
  'POST kolPApi/translation': {
    tokens: 'None',
    body: { target: text, content: text },
    response: { data: optional(anyText), ...anyFields },
  },
};

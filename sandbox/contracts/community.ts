// Describes requests and responses of the real community services.

import { publishedBot } from './published';
import { assumedRow, type Proof, type Rows } from './row';

// Accepted tokens, request and response by path: see row.ts. Notation of fields.ts, in short: `a?` can be missing, `~a` isn't
// confirmed by a real server yet, `a:x|x` is always x, `a[b c]` a list of objects, `a{b c}` an object, "/" separates
// alternatives, "…" allows more fields.

const clientIdField = 'client_order_id?:ownId';
// Guests can send these requests, too. is_like is false for them.
const optionalAccess: Proof[] = ['Access', 'None'];

// head_path is relative to avatarHost.
const author = '~nickname:blank ~head_path?:blank ~is_kol?:flag';
const likes = 'is_like?:flag like_count?:count';

// Images are URLs of uploads. extra_params and extra are JSON texts. Activities have no pairs and no order_id.
const orderParams = 'pairs[base quote] order_type order_id:blank extra_params?:blank';
const post =
  `content_id kol_user_id ${author} timestamp?:ms content?:blank title?:blank image?:blank is_announcer?:flag ` +
  `is_like?:flag like_num?:count comment_num?:count comment_status?:enable|disable order_params?{${orderParams}} ` +
  'extra?:blank …';
// note is the text for opening the position, close_note the one for closing it. order_id is only set if a bot trades the signal.
const signal =
  `signal_time:ms ~content_id ~user_id ${author} ~signal_status:open|closed ~note?:blank ~close_note?:blank ` +
  '~close_time?:ms ~base ~quote ~trend?:long|short ~leverage?:Times ~price:Price ~close_price?:Price ' +
  '~is_like?:flag ~like_num?:count ~comment_num?:count ~order_type? ~order_id?:blank …';
// The next request sends next_page_timestamp back unchanged. 0 means that there are no more pages.
const posts =
  `results?[type:follow_signal_info|follow_signal_info timestamp:ms result{${signal}} / ` +
  `type:kol_content_info|kol_content_info timestamp:ms result{${post}}] next_page_timestamp:count`;

const comment = `comment_id user_id ${author} ~content ~create_time:ms ${likes} ~reply_to?{~comment_id ~nickname:blank} …`;
// An action of a leader, a comment on a bot, or an action with the leader's comment. action is only set for actions, content only
// for comments.
export const feedItem =
  'feed_id obj_type?:ORDER_FEED|ORDER_FEED user_id ~nickname?:blank ~head_path?:blank ~is_kol?:flag ~create_time:ms ' +
  'action?:create|open|close|invest_in investment_amount?:Coin investment_token? large_amount_threshold?:Coin ' +
  `bot_name?:blank ~content?:blank ~images?:texts ${likes} ~comment_count?:count comment_status?:enable|disable ` +
  `comment_list?[${comment}] trading_bot_data?{${publishedBot}} …`;
// Flags are omitted instead of being sent as false.
const feedQuery =
  'hm_order_id ~order_feed_type?:follow|follow is_publisher?:true|true need_comment_list?:true|true with_deleted?:true|true ' +
  'page_token? limit?:count';

// Posts and signals are COMMUNITY_CONTENT with a content_id. Comments on bots are ORDER_FEED with a feed_id.
const target = 'ORDER_FEED|COMMUNITY_CONTENT';
// Optional measures against the author of a deleted text: deletes all of their comments, bans them from commenting.
const moderatorActions = 'del_user_comment:flag frozen_comment:flag';

export const community: Rows = {
  // type selects recommended posts, those of followed users, or announcements. timestamp is next_page_timestamp of the last
  // response. query_langs are separated by commas.
  'GET kolApiHost/content_list': [
    optionalAccess,
    'limit:count type:find|follow|notice timestamp?:count query_langs',
    posts,
  ],
  // Posts of one expert in all languages.
  'GET kolApiHost/kol_content_list': assumedRow(optionalAccess, 'kol_id limit:count timestamp?:count', posts),
  'GET kolApiHost/content': [
    'Access',
    'content_type:kol_content_info|follow_signal_info content_id',
    `${signal} / ${post}`,
  ],
  'POST kolApiHost/content': [
    'Access',
    `content:blank title? image? order_params?{${orderParams}} extra? ${clientIdField}`,
    '~content_id …',
  ],
  // A JPEG in Base64, like the user's avatar.
  'POST kolApiHost/image': assumedRow('Access', `image ${clientIdField}`, '~url'),
  'GET kolApiHost/image/{id}': 'assumed',

  'GET kolApiHost/kol_info/{id}': ['None', '', 'like_num?:count follow_num?:count …'],
  // Without publish_type, posts and bots of the expert are public.
  'GET kolApiHost/kol_detail': [
    optionalAccess,
    'kol_id',
    `is_follow?:flag kol_data?{user_id ${author} ~introduction?:blank ~links?[~type ~url] ` +
      '~publish_type?:postAndShowOrder|postAndNotShowOrder …}',
  ],
  // The user's own introduction as an expert, in one language.
  'GET kolApiHost/kol_profile': ['Access', 'lang', '[lang content:blank]'],
  'POST kolApiHost/kol_profile': ['Access', `lang content:blank ${clientIdField}`],
  // Whether the user is an expert.
  'GET kolApiHost/expert/state/': 'assumed',
  // Which notifications about an expert the user receives.
  'GET kolApiHost/push_follow': ['Access', 'kol_id', '~list[~type:post|signal|bot ~push:flag]'],
  'POST kolApiHost/push_follow': ['Access', `kol_id type:post|signal|bot push:flag ${clientIdField}`],
  // Follows or unfollows the user with this id.
  'POST tradeServiceHost/follow/subscriptions/{id}/': assumedRow('Access', clientIdField),
  'DELETE tradeServiceHost/follow/subscriptions/{id}/': ['Access', ''],
  // An expert's public bots.
  'GET kolTApi/kol_trading_bot_list': assumedRow(
    optionalAccess,
    'user_id status:open|close hm_order_type? limit?:count page_token?',
    '~results[hm_order_id hm_order_type hm_order_data{…} status create_time:ms …] ~next_page_token?:cursor …',
  ),

  // page starts with 1. total is the number of comments on all pages.
  'GET kolCApi/comment_list': [
    optionalAccess,
    `obj_id obj_type:${target} page:count page_size:count filter_option?:blank`,
    `~list[${comment}] ~total:count`,
  ],
  'POST kolCApi/comment': assumedRow(
    'Access',
    `obj_id obj_type:${target} content reply_comment_id? ${clientIdField}`,
    comment,
  ),
  'DELETE kolCApi/comment': assumedRow('Access', `comment_id ${moderatorActions}`),
  'POST kolCApi/comment_like': assumedRow('Access', 'comment_id'),
  'DELETE kolCApi/comment_like': assumedRow('Access', 'comment_id'),

  // For posts, feed_id is the content_id. The code 50001300 also means success.
  'POST kolFApi/order_feed_like': ['Access', `feed_id obj_type?:${target}`],
  'DELETE kolFApi/order_feed_like': ['Access', `feed_id obj_type?:${target}`],
  'DELETE kolFApi/order_feed': ['Access', `feed_id ${moderatorActions} obj_type?:${target}`],
  'GET kolFApi/order_feed': assumedRow(optionalAccess, 'feed_id', feedItem),
  // Comments on a bot. With a feed_id, it adds the leader's comment to an action that has none yet.
  'POST kolFApi/order_feed': assumedRow(
    'Access',
    `hm_order_id hm_order_type content:blank images?:texts feed_id? ${clientIdField}`,
    feedItem,
  ),
  // order_feed_list returns the actions in a bot, order_discuss_list the comments on it.
  'GET kolFApi/{order_feed_list|order_discuss_list}': assumedRow(
    optionalAccess,
    feedQuery,
    `list?[${feedItem}] total:count next_page_token?:cursor …`,
  ),
  // The user's own actions in a bot that have no comment yet.
  'GET kolFApi/order_feed_wait_list': assumedRow(
    'Access',
    'hm_order_id hm_order_type',
    `list?[${feedItem}] …`,
  ),
  // Missing permissions are not granted.
  'GET kolFApi/permission_list': assumedRow(
    'Access',
    '',
    'feed_home_page?:flag feed_delete?:flag feed_push_hot?:flag feed_push_hot_comment?:flag bot_push_top?:flag ' +
      'push_comment_to_top?:flag bot_push_hide?:flag feed_delete_for_ban_user?:flag new_home_kol_feed_push?:flag ' +
      'new_home_kol_trading_bot_push?:flag community_push_top?:flag symbol_discuss_push_top?:flag …',
  ),
  'POST kolPApi/translation': ['None', 'target content', 'data?:blank …'],
};

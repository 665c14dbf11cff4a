import { publishedBot } from './published';
import { chosen, type Proof, type Rows } from './row';

const once = 'client_order_id?:ownId';
// To a guest, is_like and its like are false.
const anybody: Proof[] = ['Access', 'None'];

// head_path is a path below avatarHost, as in accounts.
const person = '~nickname:blank ~head_path?:blank ~is_kol?:flag';
const liked = 'is_like?:flag like_count?:count';

// Pictures are addresses that an upload gave. extra_params and extra are JSON texts; an activity has neither pairs nor an
// order_id.
const attached = 'pairs[base quote] order_type order_id:blank extra_params?:blank';
const post =
  `content_id kol_user_id ${person} timestamp?:ms content?:blank title?:blank image?:blank is_announcer?:flag ` +
  `is_like?:flag like_num?:count comment_num?:count comment_status?:enable|disable order_params?{${attached}} ` +
  'extra?:blank …';
// note is written when it opens, close_note when it closes. order_id is the bot that trades it, where there is one.
const signal =
  `signal_time:ms ~content_id ~user_id ${person} ~signal_status:open|closed ~note?:blank ~close_note?:blank ` +
  '~close_time?:ms ~base ~quote ~trend:long|short ~leverage?:Times ~price:Price ~close_price?:Price ' +
  '~is_like?:flag ~like_num?:count ~comment_num?:count ~order_type? ~order_id?:blank …';
// A next_page_timestamp of 0 ends the list; any other goes back unchanged.
const posts =
  `results?[type:follow_signal_info|follow_signal_info timestamp:ms result{${signal}} / ` +
  `type:kol_content_info|kol_content_info timestamp:ms result{${post}}] next_page_timestamp:count`;

const comment = `comment_id user_id ${person} ~content ~create_time:ms ${liked} ~reply_to?{~comment_id ~nickname:blank} …`;
// What a leader has done, or what somebody has written below a bot: the one has an action, the other has content.
export const feedItem =
  'feed_id obj_type?:ORDER_FEED|ORDER_FEED user_id ~nickname?:blank ~head_path?:blank ~is_kol?:flag ~create_time:ms ' +
  'action?:create|open|close|invest_in investment_amount?:Coin investment_token? large_amount_threshold?:Coin ' +
  `bot_name?:blank ~content?:blank ~images?:texts ${liked} ~comment_count?:count comment_status?:enable|disable ` +
  `comment_list?[${comment}] trading_bot_data?{${publishedBot}} …`;
// What isn't wanted is left out, never sent as false.
const feedPage =
  'hm_order_id order_feed_type? is_publisher?:true|true need_comment_list?:true|true with_deleted?:true|true ' +
  'page_token? limit?:count';

// A post and a signal are COMMUNITY_CONTENT, by their content_id; what stands below a bot is an ORDER_FEED, by its feed_id.
const target = 'ORDER_FEED|COMMUNITY_CONTENT';
const byModerator = 'del_user_comment:flag frozen_comment:flag';

// An empty list of tokens: any may come along.
export const community: Rows = {
  // timestamp is the last reply's next_page_timestamp, unchanged; query_langs are joined by commas.
  'GET kolApiHost/content_list': [
    anybody,
    'limit:count type:find|follow|notice timestamp?:count query_langs',
    posts,
  ],
  // What one expert has published, in all languages.
  'GET kolApiHost/kol_content_list': chosen(anybody, 'kol_id limit:count timestamp?:count', posts),
  'GET kolApiHost/content': [
    'Access',
    'content_type:kol_content_info|follow_signal_info content_id',
    `${signal} / ${post}`,
  ],
  'POST kolApiHost/content': [
    'Access',
    `content:blank title? image? order_params?{${attached}} extra? ${once}`,
    '~content_id …',
  ],
  // A JPEG in Base64, as a user's own picture is sent.
  'POST kolApiHost/image': chosen('Access', `image ${once}`, '~url'),
  'GET kolApiHost/image/{id}': 'chosen',

  'GET kolApiHost/kol_info/{id}': ['None', '', 'like_num?:count follow_num?:count …'],
  // Without a publish_type, everybody sees an expert's posts and bots.
  'GET kolApiHost/kol_detail': [
    anybody,
    'kol_id',
    `is_follow?:flag kol_data?{user_id ${person} ~introduction?:blank ~links?[~type ~url] ` +
      '~publish_type?:postAndShowOrder|postAndNotShowOrder …}',
  ],
  'GET kolApiHost/kol_profile': ['Access', 'lang', '[lang content:blank]'],
  'POST kolApiHost/kol_profile': ['Access', `lang content:blank ${once}`],
  'GET kolApiHost/expert/state/': 'chosen',
  'GET kolApiHost/push_follow': ['Access', 'kol_id', '~list[~type:post|signal|bot ~push:flag]'],
  'POST kolApiHost/push_follow': ['Access', `kol_id type:post|signal|bot push:flag ${once}`],
  'POST tradeServiceHost/follow/subscriptions/{id}/': chosen('Access', once),
  'DELETE tradeServiceHost/follow/subscriptions/{id}/': ['Access', ''],
  // An expert's bots that others may see.
  'GET kolTApi/kol_trading_bot_list': chosen(
    anybody,
    'user_id status:open|close hm_order_type? limit?:count page_token?',
    '~results[hm_order_id hm_order_type hm_order_data{…} status create_time:ms …] ~next_page_token?:cursor …',
  ),

  // page counts from 1; total counts the comments of all pages.
  'GET kolCApi/comment_list': [
    anybody,
    `obj_id obj_type:${target} page:count page_size:count filter_option?:blank`,
    `~list[${comment}] ~total:count`,
  ],
  'POST kolCApi/comment': chosen(
    'Access',
    `obj_id obj_type:${target} content reply_comment_id? ${once}`,
    comment,
  ),
  'DELETE kolCApi/comment': chosen('Access', `comment_id ${byModerator}`),
  'POST kolCApi/comment_like': chosen('Access', 'comment_id'),
  'DELETE kolCApi/comment_like': chosen('Access', 'comment_id'),

  // For a post, feed_id is its content_id, and obj_type says so. The code 50001300 counts as success.
  'POST kolFApi/order_feed_like': ['Access', `feed_id obj_type?:${target}`],
  'DELETE kolFApi/order_feed_like': ['Access', `feed_id obj_type?:${target}`],
  'DELETE kolFApi/order_feed': ['Access', `feed_id ${byModerator} obj_type?:${target}`],
  'GET kolFApi/order_feed': chosen(anybody, 'feed_id', feedItem),
  // Says something below a bot. With a feed_id, its leader says it of what waits for a word.
  'POST kolFApi/order_feed': chosen(
    'Access',
    `hm_order_id hm_order_type content:blank images?:texts feed_id? ${once}`,
    feedItem,
  ),
  'GET kolFApi/{order_feed_list|order_discuss_list}': chosen(
    anybody,
    feedPage,
    `list?[${feedItem}] total:count next_page_token?:cursor …`,
  ),
  'GET kolFApi/order_feed_wait_list': chosen('Access', 'hm_order_id hm_order_type', `list?[${feedItem}] …`),
  // Rights that are left out are none.
  'GET kolFApi/permission_list': chosen(
    'Access',
    '',
    'feed_home_page?:flag feed_delete?:flag feed_push_hot?:flag feed_push_hot_comment?:flag bot_push_top?:flag ' +
      'push_comment_to_top?:flag bot_push_hide?:flag feed_delete_for_ban_user?:flag new_home_kol_feed_push?:flag ' +
      'new_home_kol_trading_bot_push?:flag community_push_top?:flag symbol_discuss_push_top?:flag …',
  ),
  'POST kolPApi/translation': ['None', 'target content', 'data?:blank …'],
};

// Describes requests and responses of the real services for the home page.

import { feedItem } from './community';
import { publishedBot } from './published';
import { assumedRow, type Proof, type Rows } from './row';

// Accepted tokens (`[]`: any or none), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` can be
// missing, `~a` is assumed, `a:x|y` is one of these values, `a:x|x` always x, `a:Price|` can be empty, and `a:±Price` negative.
// `…` allows further fields.

const optionalAccess: Proof[] = ['Access', 'None'];
const clientIdField = 'client_order_id?:ownId';
const bot = 'hm_order_id hm_order_type';

// url is a page of the app or a web address.
export const offer = '~title:blank ~content?:blank ~image?:blank ~url?:blank';

export const messageKinds =
  'announcement|system_msg|activity_msg|future_trade|bot_msg|hot_copy|copy_motion|financial_motion|market_remind|' +
  'account_operation|interaction_msg|extra|trelm_tx_switch|velkor_card';
// Unread messages have a read_timestamp of 0. location is a link to open. Without it, the page in uri opens, with the other
// fields of uri as parameters.
const message =
  `message_id title:blank content:blank location?:blank message_type:${messageKinds} message_level?:blank ` +
  'uri?{page:blank messageId:blank …} read_timestamp:count create_timestamp:ms …';
const page = 'limit?:count page_token?';

const feed =
  `type:trading_bot|trading_bot data{${publishedBot}} / ` +
  `type:trading_bot_feed|trading_bot_feed data{${feedItem}} / ` +
  `type:activity|activity data{${offer} ~start_time?:ms ~end_time?:ms ~is_live?:flag} / ` +
  `type:activity_list|activity_list data[${offer}] / ` +
  `type:special|special data{${offer} trading_bot_data{${publishedBot}}} / ` +
  'type:kol_info|kol_info data{~user_id ~nickname:blank ~head_path?:blank ~introduction?:blank ~follow_num?:count}';

const period = 'rota_period:ROTA_RANK_24H|ROTA_RANK_7D';
// rota is the return within the period.
const rankedBot =
  `${bot} ${period} ~trade_type:spot|futures base quote leverage?:Times ~trend?:blank ~bot_name?:blank ~rota:±Ratio ` +
  '~status:open|close order_create_time:ms is_user_follow:flag …';

export const home: Rows = {
  // Shortcuts in the user's order. kingkong_config is missing until the user saves them.
  'GET balanceApiHostV2/kingkong': assumedRow('AccessAndSpot', '', 'kingkong_config?[tag …] …'),
  'POST balanceApiHostV2/kingkong': ['AccessAndSpot', 'kingkong_config?[tag …] …'],

  'GET kolTApi/notification_list': [
    'Access',
    `group?:${messageKinds} ${page}`,
    `list?[${message}] next_page_token?:cursor …`,
  ],
  'GET kolTApi/notification_group': [
    'Access',
    '',
    `~list[~group:${messageKinds} ~unread_count:count ~latest?{${message}}]`,
  ],
  'POST kolTApi/notification_read': ['Access', 'message_id'],
  // Without a group, all messages are marked as read.
  'POST kolTApi/notification_all_read': ['Access', `group?:${messageKinds}`],
  'GET kolTApi/announcement_list': [
    'Access',
    page,
    'list?[content_id title:blank content:blank summary?:blank location?:blank timestamp:ms …] next_page_token?:cursor ' +
      'announcement_unread_count?:count read_announcement_timestamp?:count …',
  ],
  // The app shows the first popup that the user has not seen. It has one or two buttons.
  'GET kolTApi/popup_ads': [
    [],
    'app_lang',
    `~list[~popup_id ${offer} ~start_time?:ms ~end_time?:ms ~actions?[~title ~url?:blank]]`,
  ],
  // An offer for newcomers by language, such as `de`. `default` applies to all other languages.
  'GET configHost/home_guide_activity.json': ['None', '', `default?{${offer}} …`],

  // reg_time is in seconds.
  'GET activityApiHost/activity_banner/latest': [
    optionalAccess,
    'app_lang reg_time?:count',
    `~top_banner_list?[~banner_id ${offer}] …`,
  ],
  // Coupon for trading with the exchange's money. Empty if none is available.
  'GET activityApiHost/prop_trading/coupon/auto/info': [
    'Spot',
    '',
    '~coupon?{~coupon_id ~coupon_type:EXPERIENCE|DEDUCTION|DISCOUNT ~plan_mod:NORMAL|HARD ~amount:Coin ~coin ' +
      '~start_time:ms ~end_time:ms ~left_count:count ~is_collected:flag}',
  ],
  // The message of a rejection contains one of six reasons: see `problemOf` in home/couponService.ts.
  'POST activityApiHost/prop_trading/coupon/auto/collect': ['Spot', `~coupon_id ${clientIdField}`],

  // Prices of the last 24 hours at regular intervals, the oldest first.
  'POST kolPApi/kline/home_hot_klines': [
    'None',
    'list[base quote]',
    '~list[~base ~quote ~prices:object …] …',
  ],

  // The expert who invited the user, if any.
  'GET kolFApi/binding_kol': ['Access', '', 'binding_kol_id?:id …'],
  // The last page has no next_page_token, or 0. Only signed-in users have a subscribed feed.
  'GET kolFApi/discover_feed': assumedRow(
    optionalAccess,
    `sort:beginner|kol|hot|subscribed ${page}`,
    `list[${feed}] next_page_token?:cursor`,
  ),
  // hm_order_ids are separated by commas. list is an object with the bot ids as keys.
  'GET kolFApi/discover_feed_list': assumedRow(optionalAccess, 'hm_order_ids limit:count', 'list{…}'),
  'GET kolFApi/discover_bot_detail': assumedRow(optionalAccess, 'hm_order_ids', 'list{…}'),
  // Only for moderators. pushTop pins a bot in the list of all bots, new_home_kol_trading_bot_push in the feed of experts.
  'POST kolFApi/setting_top': assumedRow(
    'Access',
    `action:pushTop|unPushTop|new_home_kol_trading_bot_push|un_new_home_kol_trading_bot_push ${bot} ${clientIdField}`,
  ),
  'POST kolFApi/setting_hidden': assumedRow('Access', `${bot} is_hidden:flag ${clientIdField}`),

  'GET kolPApi/homepage/rota_list': assumedRow(
    optionalAccess,
    `${period} trade_type?:spot|futures ${page}`,
    `list[${rankedBot}] next_page_token?:cursor`,
  ),
  'GET kolPApi/homepage/rota_follow_list': assumedRow(
    'Access',
    'trade_type?:spot|futures',
    `list[${rankedBot}]`,
  ),
  'POST kolPApi/homepage/rota_follow': assumedRow('Access', `${bot} ${period} ${clientIdField}`),
  // hm_order_ids is a list here.
  'POST kolPApi/homepage/rota_unfollow': assumedRow(
    'Access',
    `hm_order_ids:texts ${period} ${clientIdField}`,
  ),

  // Prediction markets. condition_alias is the name of a candidate, token_alias the same with _yes or _no. Prices are between 0
  // and 1 USDT.
  'GET predictHost/markets_noauth': [
    'None',
    '',
    '~list[~condition_alias ~title:blank ~end_time:ms ~url ~tokens[~token_alias ~outcome:Yes|No ~price:Price]] …',
  ],
  'GET predictHost/order': [
    'None',
    'order_id',
    '~order_id ~token_alias ~status ~amount:Coin ~shares:decimal ~price:Price ~profit?:±Coin ~create_time:ms …',
  ],
};

import { feedItem } from './community';
import { publishedBot } from './published';
import { chosen, type Proof, type Rows } from './row';

const anybody: Proof[] = ['Access', 'None'];
const once = 'client_order_id?:ownId';
const bot = 'hm_order_id hm_order_type';

// What an offer says, and where more of it stands: a page of the app, or a web address.
export const offer = '~title:blank ~content?:blank ~image?:blank ~url?:blank';

export const messageKinds =
  'announcement|system_msg|activity_msg|future_trade|bot_msg|hot_copy|copy_motion|financial_motion|market_remind|' +
  'account_operation|interaction_msg|extra|trelm_tx_switch|velkor_card';
// A read_timestamp of 0 is unread. page is where a tap leads; what else the page needs stands beside it.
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
// rota is the return in that time.
const ranked =
  `${bot} ${period} ~trade_type:spot|futures base quote leverage?:Times ~trend?:blank ~bot_name?:blank ~rota:±Ratio ` +
  '~status:open|close order_create_time:ms is_user_follow:flag …';

// An empty list of tokens: any may come along.
export const home: Rows = {
  // Shortcuts, in the user's order. Who has never saved any has no kingkong_config.
  'GET balanceApiHostV2/kingkong': chosen('AccessAndSpot', '', 'kingkong_config?[tag …] …'),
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
  // Without a group, all are read.
  'POST kolTApi/notification_all_read': ['Access', `group?:${messageKinds}`],
  'GET kolTApi/announcement_list': [
    'Access',
    page,
    'list?[content_id title:blank content:blank summary?:blank location?:blank timestamp:ms …] next_page_token?:cursor ' +
      'announcement_unread_count?:count read_announcement_timestamp?:count …',
  ],
  // The first one that wasn't shown yet is shown. It has one button or two.
  'GET kolTApi/popup_ads': [
    [],
    'app_lang',
    `~list[~popup_id ${offer} ~start_time?:ms ~end_time?:ms ~actions?[~title ~url?:blank]]`,
  ],
  // By language
  'GET configHost/home_guide_activity.json': ['None', '', `default?{${offer}} …`],

  // reg_time is seconds
  'GET activityApiHost/activity_banner/latest': [
    anybody,
    'app_lang reg_time?:count',
    `~top_banner_list?[~banner_id ${offer}] …`,
  ],
  // Nothing is told where no coupon is given out.
  'GET activityApiHost/prop_trading/coupon/auto/info': [
    'Spot',
    '',
    '~coupon?{~coupon_id ~coupon_type:EXPERIENCE|DEDUCTION|DISCOUNT ~plan_mod:NORMAL|HARD ~amount:Coin ~coin ' +
      '~start_time:ms ~end_time:ms ~left_count:count ~is_collected:flag}',
  ],
  // Why it refuses is told by its message, one of six names.
  'POST activityApiHost/prop_trading/coupon/auto/collect': ['Spot', `~coupon_id ${once}`],

  // prices are those of the last 24 hours, at even times, the oldest first.
  'POST kolPApi/kline/home_hot_klines': [
    'None',
    'list[base quote]',
    '~list[~base ~quote ~prices:object …] …',
  ],

  'GET kolFApi/binding_kol': ['Access', '', 'binding_kol_id?:id …'],
  // Without a next_page_token, or with 0, the feed has ended. A guest has no subscribed one.
  'GET kolFApi/discover_feed': chosen(
    anybody,
    `sort:beginner|kol|hot|subscribed ${page}`,
    `list[${feed}] next_page_token?:cursor`,
  ),
  // hm_order_ids are joined by commas; list is a record by id.
  'GET kolFApi/discover_feed_list': chosen(anybody, 'hm_order_ids limit:count', 'list{…}'),
  'GET kolFApi/discover_bot_detail': chosen(anybody, 'hm_order_ids', 'list{…}'),
  // For moderators alone.
  'POST kolFApi/setting_top': chosen(
    'Access',
    `action:pushTop|unPushTop|new_home_kol_trading_bot_push|un_new_home_kol_trading_bot_push ${bot} ${once}`,
  ),
  'POST kolFApi/setting_hidden': chosen('Access', `${bot} is_hidden:flag ${once}`),

  'GET kolPApi/homepage/rota_list': chosen(
    anybody,
    `${period} trade_type?:spot|futures ${page}`,
    `list[${ranked}] next_page_token?:cursor`,
  ),
  'GET kolPApi/homepage/rota_follow_list': chosen('Access', 'trade_type?:spot|futures', `list[${ranked}]`),
  'POST kolPApi/homepage/rota_follow': chosen('Access', `${bot} ${period} ${once}`),
  // hm_order_ids are a list here.
  'POST kolPApi/homepage/rota_unfollow': chosen('Access', `hm_order_ids:texts ${period} ${once}`),

  // An alias is a candidate's, with _yes or _no behind it for a token; prices are in USDT, between 0 and 1.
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

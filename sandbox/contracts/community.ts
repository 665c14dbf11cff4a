import type { Rows } from './row';

const bot = 'hm_order_id hm_order_type';
const botRecord = `${bot} hm_order_data:any base?:any quote?:any exchange?:any status create_time:ms bot_name?:any …`;
// Whose copy_type is another one (ratio_rank, copy_again, reverse) names its source, but follows nobody.
const copy = `copy_type:copy_trade|copy_trade copy_from ${botRecord}`;

// Whether it runs, and what its leader takes, is told by the bot's own record alone.
const publishedBot =
  `${bot} user_id:any bot_name investment_token base_list:any order_create_time:ms precision:count ` +
  'invest_num:any invest_num_amount:any is_copy_trade?:any signal_expired_at?:any cate_type?:any ' +
  'order_param_option?:any trade_type?:any trend?:any custom_type?:any leverage?:any is_top?:any is_hidden?:any ' +
  'base?:any quote?:any base_precision?:any current_invest?:any';
const feedItem =
  'feed_id user_id:any action?:any investment_amount?:any investment_token?:any large_amount_threshold?:any ' +
  'bot_name?:any is_like?:any like_count?:any comment_list?:any trading_bot_data?:any …';
// What isn't wanted is left out, never sent as false.
const feedPage =
  'hm_order_id order_feed_type? is_publisher?:true|true need_comment_list?:true|true with_deleted?:true|true ' +
  'page_token? limit?:count';

const post =
  'content_id?:any content?:any title?:any image?:any timestamp?:any kol_user_id?:any is_announcer?:any ' +
  'is_like?:any like_num?:any comment_num?:any comment_status?:any order_params?:any extra?:any';

const pairs = '[base quote …]';
const strategy =
  `kol_signal_id:any properties:any symbols${pairs} trade_symbols?${pairs} smart_copy_enabled?:any signal_type?:any ` +
  'signal_param?:any market?:any share_ratio?:any default_leverage?:any max_leverage?:any loss_stop_ratio?:any ' +
  'profit_stop_ratio?:any compound?:any kol_info?:any …';

const sharing =
  'fee_rate:any allow_parameter_hidden:any parameter_hidden:any extra_data:any enable_follow_closed:any';

const feeRates = 'maker_fee_rate:any taker_fee_rate:any …';
const membership =
  'vip:any realtime_btc_amount:any realtime_usdt_amount:any realtime_future_btc_amount:any ' +
  'realtime_future_usdt_amount:any coin_fee_rate:any leverage_fee_rate:any futures_maker_fee_rate:any ' +
  'futures_taker_fee_rate:any coin_maker_fee_rate:any coin_taker_fee_rate:any leverage_maker_fee_rate:any ' +
  'leverage_taker_fee_rate:any invest_usdt_amount:any …';
const shareCode =
  'default?:any param_ratio?:any prep_param_ratio?:any trelm_param_ratio?:any prep_bot_param_ratio?:any …';

// An empty list of tokens: any may come along.
export const community: Rows = {
  // timestamp is the last reply's next_page_timestamp, unchanged; query_langs are joined by commas.
  'GET kolApiHost/content_list': [
    ['Access', 'None'],
    'limit:count type timestamp?:any query_langs',
    'results?[type timestamp?:any result:any …] next_page_timestamp?:any …',
  ],
  // A post, or a signal with its signal_time.
  'GET kolApiHost/content': ['Access', 'content_type content_id', `${post} signal_time?:any …`],
  // order_params is one record: pairs, order_type, order_id (empty for an activity), extra_params (JSON).
  'POST kolApiHost/content': ['Access', 'content:blank title? image? order_params?:any extra?'],
  'GET kolApiHost/kol_info/{id}': ['None', '', 'like_num?:any follow_num?:any …'],
  'GET kolApiHost/kol_detail': [['Access', 'None'], 'kol_id', 'is_follow?:any kol_data?:any …'],
  'GET kolApiHost/kol_profile': ['Access', 'lang', '[lang content:any …]'],
  'POST kolApiHost/kol_profile': ['Access', 'lang content:blank'],
  'GET kolApiHost/expert/state/': 'chosen',
  'GET kolApiHost/push_follow': ['Access', 'kol_id'],
  'POST kolApiHost/push_follow': ['Access', 'kol_id:any push:any type:any'],

  // page counts from 1.
  'GET kolCApi/comment_list': [
    ['Access', 'None'],
    'obj_id obj_type page:count page_size:count filter_option?:any',
  ],

  'DELETE kolFApi/order_feed': ['Access', 'feed_id del_user_comment:flag frozen_comment:flag obj_type?:any'],
  // The code 50001300 counts as success.
  'POST kolFApi/order_feed_like': ['Access', 'feed_id obj_type?:any'],
  'DELETE kolFApi/order_feed_like': ['Access', 'feed_id obj_type?:any'],
  'GET kolFApi/binding_kol': ['Access', '', 'binding_kol_id?:any …'],
  // shared_ration is spelled so; it is the share_ratio that is sent back, a fraction: 0.1 is 10 %.
  'GET kolFApi/fetch_or_create_trading_bot_order_v2': [
    'Access',
    bot,
    `unique_id:any shared_ration:any ${sharing} enable_share_ratio?:flag …`,
  ],
  'POST kolFApi/trading_bot_order': ['Access', `${bot} share_ratio:any ${sharing} client_order_id?:ownId`],
  // The addresses of these are settled nowhere, their fields are.
  'GET kolFApi/{order_feed_list|order_discuss_list}': [
    ['Access', 'None'],
    feedPage,
    `list?[${feedItem}] total:count next_page_token?:any …`,
  ],
  'GET kolFApi/order_feed_wait_list': ['Access', bot, `list?[${feedItem}] …`],
  'GET kolFApi/order_feed_list/trading_bot_order': [['Access', 'None'], bot, publishedBot],
  'GET kolFApi/trading_bot_order': [[], 'unique_id'],

  // runtime_… are days, rota_… percent: 5 is 5 %. An end of 0 is no bound.
  'GET kolPApi/ranking/rota_list': [
    'None',
    'runtime_start?:0|1|2 runtime_end?:0|1|2|7 rota_start?:0|5|10|20|50|80|100 rota_end?:0|5|10|20|50|80|100 …',
    'list?[hm_order_id base quote order_create_time:ms …] next_page_token?:any …',
  ],
  'GET kolPApi/ranking/{market_list|order_list}': ['None', '…', 'next_page_token?:any …'],
  'POST kolPApi/translation': ['None', 'target content', 'data?:any …'],
  'POST kolPApi/kline/home_hot_klines': ['None', '…'],

  // By order id; invest_in and invest_out hold amount and quote_investment in the quote coin. All have an update_time,
  // also close: the leader has ended the bot.
  'POST kolTApi/order_notification_list': ['Access', `order_list[${bot} timestamp?:ms]`, '…'],
  'GET kolTApi/copy_trade_list': ['Access', `${bot} copy_trade_hm_order_id?`, `results[${copy}] …`],
  'GET kolTApi/copy_trade_list_v2': ['Access', `${bot} copy_trade_hm_order_id?`, `[${copy}]`],
  'GET kolTApi/eb_lock_fund/list': [['Access', 'None'], '', '[…]'],
  'GET kolTApi/trading_bot/paired_exchange_orders': [
    'None',
    `${bot} page_token? limit?:count only_paired?:true|true trend?`,
  ],
  // A record may hold the points as results, too. Grids have total_profit; their profit is that of the grid alone.
  'GET kolTApi/trading_bot/history_chart': [
    'None',
    `${bot} period`,
    '[timestamp:ms profit:any total_profit?:any balance:any transaction:any investment?:any ' +
      'quote_investment?:any quote_price?:any price?:any extra_margin?:any balance_in_usdt?:any ' +
      'total_profit_in_usdt?:any base_amount?:any quote_amount?:any delta_grid_profit_usdt?:any …]',
  ],
  'GET kolTApi/copy_trade/share_background_image': [[], 'hm_order_type copy_from', 'background_image?:any …'],
  'GET kolTApi/notification_list': [
    'Access',
    '…',
    'list?[message_id title:any content:any uri:any create_timestamp:any …] next_page_token?:any …',
  ],
  'GET kolTApi/announcement_list': [
    'Access',
    '…',
    'list?[title:any content:any summary:any location:any timestamp:any …] next_page_token?:any ' +
      'announcement_unread_count?:any read_announcement_timestamp?:any …',
  ],
  'POST kolTApi/notification_read': ['Access', 'message_id'],
  'POST kolTApi/notification_all_read': ['Access', '…'],
  'GET kolTApi/notification_group': ['Access', ''],
  'GET kolTApi/popup_ads': [[], '…'],
  // By kind of order, the time of the first one in milliseconds, 0 where there is none.
  'GET kolTApi/open_order_time': ['FullToken', 'hm_order_type?', '…'],
  'GET kolTApi/custom_service_window': ['Access', ''],
  'GET kolTApi/vip/{id}': 'chosen',
  // From here to order_action/open, addresses and tokens are settled nowhere, the fields are.
  // The code 40000300 sends who asks for a grid_v5 to the gridV4 of the same id.
  'GET kolTApi/trading_bot/detail': [['Access', 'None'], bot, botRecord],
  // Returns and drawdowns are fractions: 0.05 is 5 %.
  'GET kolTApi/trading_bot/overview': [
    ['Access', 'None'],
    bot,
    'rota:any apr:any seven_day_ror:any thirty_day_ror:any half_year_ror:any rota_usdt?:any ' +
      'seven_day_ror_usdt?:any thirty_day_ror_usdt?:any half_year_ror_usdt?:any mdd:any seven_day_mdd:any ' +
      'thirty_day_mdd:any half_year_mdd:any total_income:any',
  ],
  'GET kolTApi/trading_bot/operation_list': [
    ['Access', 'None'],
    `${bot} limit?:count page_token?`,
    'list[timestamp:ms hm_order_type payload?:any …] next_page_token?:any …',
  ],
  // Published bots page by next_page_token, one's own by page_token.
  'GET kolTApi/trading_bot/daily_profit': [
    ['Access', 'None'],
    `${bot} limit?:count next_page_token?`,
    'records?[…] next_page_token?:any …',
  ],
  // api is spelled so.
  'GET kolTApi/trading_bot/daily_profit_detail': [
    ['Access', 'None'],
    `${bot} day_ts:ms coin? limit?:count next_page_token?`,
    'profit:any api:any count:any timestamp:any coin:any records?[…] next_page_token?:any …',
  ],
  'GET kolTApi/trading_bot/signal_history': [
    ['Access', 'None'],
    `${bot} base? limit?:count page_token?`,
    'symbols?[base …] signals?[…] next_page_token?:any …',
  ],
  'GET kolTApi/trading_bot/signal_kline_history': [['Access', 'None'], `${bot} …`],
  'GET kolTApi/trading_bot/opening_sub_order_list': 'chosen',
  // Only the ranking by profit is told by which it ranks.
  'GET kolTApi/copy_trade_investment_ranking': [
    ['Access', 'None'],
    `${bot} limit?:count page_token?`,
    'list?[…] …',
  ],
  'GET kolTApi/copy_trade_profit_ranking': [
    ['Access', 'None'],
    `${bot} rank_type limit?:count page_token?`,
    'list?[…] …',
  ],
  // finished and failed are final.
  'GET kolTApi/enhanced_aip/transfer_info': ['Access', 'action_id hm_order_id', 'status …'],
  'GET kolTApi/smart_copy/arbitrage_stat': ['Access', '…'],
  // Names the request that does it, and does nothing itself. Ratios are fractions, losses below zero: -0.1 stops at a loss
  // of 10 %; "0" is none.
  'POST kolTApi/order_action': [
    ['Access', 'None'],
    'hm_order_type copy_hm_order_id action amount:blank key_id:blank swap_key_id:swap_key_id|swap_key_id ' +
      'resource?:ROTA_RANK|ROTA_RANK base? leverage?:any compound?:flag profit_stop_ratio?:decimal ' +
      'loss_stop_ratio?:decimal signal_param?:any follow_type? once_amount?:any profit_stop_amount?:any ' +
      'loss_stop_amount?:any sub_order_ids?:any',
    'method:POST|GET|DELETE path payload?:any',
  ],
  // The body is the payload as it was given.
  'POST kolTApi/order_action/open': [
    ['bare Access', 'Access', 'AccessAndSpot signed', 'FullToken signed'],
    '…',
    'action_id hm_order_id …',
  ],

  'POST signalHost/signal/multi_list': [
    'Access',
    'hm_order_type symbols:any filter_option_all_symbols:flag signal_type?',
  ],
  // x:1|1 is always 1.
  'GET signalHost/signal/kol_signal/': [
    ['bare Access', 'None'],
    'lang? page_token? condition? category? enable_all_period?:1|1',
    'signals?[kol_signal_id:any properties:any …] page_token?:any …',
  ],
  // A smart_copy_enabled of 0 forbids the copy.
  'GET signalHost/signal/kol_signal/{id}/': ['None', 'lang enable_all_period?:1|1', strategy],
  'GET signalHost/signal/kol_signal/{id}/alert/': [
    'Access',
    'page_token?',
    'alerts?[time:ms …] page_token?:any …',
  ],
  'GET signalHost/signal/kol_signal/{id}/alert/{id}': ['Access', '', 'time:ms …'],
  'GET signalHost/signal/kol_signal/{id}/previous_alert/': ['Access', '…', 'time:ms …'],
  // symbols are texts: BTC_USDT.
  'POST signalHost/signal/kol_signal/{id}/history_alert/?lang': ['Access', 'symbols:any', '[…]'],
  // The curve is the data of values.
  'GET signalHost/signal/kol_signal/{id}/performance/': [
    'None',
    'period',
    'kol_signal_id:any period:any values:any …',
  ],
  'GET signalHost/signal/kol_signal/{id}/subscription/': 'chosen',
  'POST signalHost/signal/kol_signal/{id}/subscription/': 'chosen',
  'GET signalHost/user_signal/': ['Access', '…'],

  // vip is a number, or mm for a market maker.
  'GET rebateHost/vip/': [['Access', 'bare Access'], '', membership],
  'GET rebateHost/vip/{levels|benefits}/': 'chosen',
  'GET rebateHost/level/': [
    ['Access', 'bare Access'],
    '',
    'rebate_level?:0|10|20|25|30|pro current_level?:any next_level?:any current_invite_number?:any …',
  ],
  // Fee rates are fractions: 0.0002 is 0.02 %. pair is BTC_USDT here; pairs is repeated, one pair each.
  'GET rebateHost/user_fee': ['Access', 'pair', feeRates],
  'GET rebateHost/user_fees': ['Access', 'pairs?:any', `fee_rates[pair ${feeRates}] …`],
  'GET rebateHost/v2/velkor_link': ['Access', '', 'share_code:any …'],
  'POST rebateHost/v2/bind_inviter': 'chosen',
  'GET rebateHost/v2/my_inviter': [['Access', 'bare Access'], '', 'share_code?:any user_id?:any …'],
  // level_ration is spelled so; it is a fraction: 0.3 is 30 %.
  'GET rebateHost/v2/rebate_full': ['Access', '', 'basic_info:any rebate_level:any max_cashback_rate:any …'],
  'GET rebateHost/v2/rebate_stat': ['Access', '', 'rebate_stat:any …'],
  'GET rebateHost/v2/rebate_history': ['Access', 'start_time end_time', 'list?[…] …'],
  'GET rebateHost/v2/invite_link_list': ['Access', '', 'list?[…] …'],
  // total counts the users of all pages; the first page is 1.
  'GET rebateHost/v2/invite_user_list': ['Access', 'page:count page_size:count', 'list?[…] total:any …'],
  // default is 1 for one code; param_ratio and its like are what the invited get, as fractions: 0.1 is 10 %.
  'GET rebateHost/v2/share_code_list': ['Access', '', `list?[${shareCode}] …`],
  'POST rebateHost/v2/{create_share_code|share_code_operation}': ['Access', '…'],
  'GET rebateHost/v2/bound_share_code_info': ['Access', ''],
  'GET rebateHost/v2/commission/rebates': [
    'Access',
    'commission_type next_page_token? limit:count',
    'rebates?[…] next_page_token?:any …',
  ],
  'POST rebateHost/v2/kol/benefit/transaction': ['Access', 'start_time:ms end_time:ms page_size:count …'],

  'GET brokerApiHost/commission/statistics/users/': [
    'Access',
    '',
    'child_node_count:any total_node_count:any …',
  ],
  'GET brokerApiHost/commission/rebates/': [
    'Access',
    'limit:500|500',
    '[coin timestamp:any value:any rebate_type:PERPETUAL|SPOT|LEVERAGE_TOKEN|ARBITRAGE|DUAL|PERPETUAL_BOT …]',
  ],
  // The first one's value is the total.
  'GET brokerApiHost/commission/': ['Access', 'from?', '[value:any …]'],

  'GET feedImageHost/common_s3_file/{trade_config.json|trade_config.dunra.json}': [
    'None',
    '',
    'setting_custom_lang?:any martingale_symbol_supported?:any sepaEntryConfig?:any leveraged_coin_no_limit?:any …',
  ],
  // The newest build stands under android_, ios_ or tf_ios_ and the build's channel or bundle id.
  'GET feedImageHost/common_s3_file/{id}': ['None', ''],
};

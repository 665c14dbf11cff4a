// Describes requests and responses of the real services for published bots.

import { assumedRow, type Rows } from './row';

// Accepted sign-in tokens (`[]`: any), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` is
// optional, `~a` assumed (not confirmed by a real server yet), `a:x|y` x or y, `a:x|x` always x, `a[]` a list, `…` stands for any
// fields, `/` separates alternatives. Capitalized types are units of figures.ts; "±" allows negative values.

const bot = 'hm_order_id hm_order_type';
// kol_nickname is only reliable for copy bots, parameter_hidden only for hedge grids.
const botRecord = `${bot} hm_order_data{~kol_nickname?:blank ~parameter_hidden?:flag …} base?:blank quote?:blank exchange?:blank status create_time:ms bot_name?:blank …`;
// webshare is a copy by link. Bots with other values of copy_type (ratio_rank, copy_again, reverse) also name a source, but
// don't follow it.
const copiedBot = `copy_type:copy_trade|webshare copy_from ${botRecord}`;

// A published bot. Only `trading_bot/detail` contains whether it runs, and which share of the profit its leader receives. Bots in
// lists also have rota, their total return.
export const publishedBot =
  `${bot} user_id:id ~nickname?:blank ~head_path?:blank bot_name investment_token base_list:texts order_create_time:ms precision:count ` +
  'invest_num:number invest_num_amount:Coin is_copy_trade?:flag signal_expired_at?:ms|-1|0 cate_type?:blank ' +
  'order_param_option?{…} trade_type?:blank trend?:blank custom_type?:blank leverage?:Times is_top?:toggle is_hidden?:toggle ' +
  'base?:blank quote?:blank base_precision?:count current_invest?{…} ~rota?:±Ratio ' +
  // page is a web address if page_type is web.
  '~banner_info?{img_url page page_type}';

// Settings of a bot that others can copy. The app sends all of them with each change, but only changes parameter_hidden and
// enable_follow_closed.
const sharing =
  'fee_rate:Fraction allow_parameter_hidden:flag parameter_hidden:flag extra_data{…} enable_follow_closed:flag';

/** A user in the ranking of copies. All fields are assumed. */
const copier = '~nickname?:blank ~investment_amount?:Coin ~profit?:±Quote ~investment_token?';
/** Assumed fields of bots in a ranking. */
const rankedBot =
  '~bot_name?:blank ~nickname?:blank ~rota?:±Ratio ~copy_count?:count ~leverage?:Times ~trend?:blank';

export const published: Rows = {
  // Creates the settings when they are first read, so don't call this for users who are only viewing. The server spells it
  // shared_ration; requests contain share_ratio. unique_id identifies the link.
  'GET kolFApi/fetch_or_create_trading_bot_order_v2': [
    'Access',
    bot,
    `unique_id shared_ration:Fraction ${sharing} enable_share_ratio?:flag …`,
  ],
  'POST kolFApi/trading_bot_order': [
    'Access',
    `${bot} share_ratio:Fraction ${sharing} client_order_id?:ownId`,
  ],
  'GET kolFApi/trading_bot_order': [[], 'unique_id'],
  'GET kolFApi/order_feed_list/trading_bot_order': [['Access', 'None'], bot, publishedBot],
  'GET kolTApi/copy_trade/share_background_image': [
    [],
    'hm_order_type copy_from',
    'background_image?:blank …',
  ],

  // runtime_… is in days, rota_… in percent: 5 means 5%. An end of 0 means no limit.
  'GET kolPApi/ranking/rota_list': [
    'None',
    'runtime_start?:0|1|2 runtime_end?:0|1|2|7 rota_start?:0|5|10|20|50|80|100 rota_end?:0|5|10|20|50|80|100 …',
    `list?[hm_order_id ~hm_order_type base quote order_create_time:ms ${rankedBot} …] next_page_token?:cursor …`,
  ],
  'GET kolPApi/ranking/{market_list|order_list}': [
    'None',
    '…',
    `~list?[~hm_order_id ~hm_order_type ~base ~quote ~order_create_time:ms ${rankedBot} ~bot_count?:count ` +
      '~gaining_count?:count …] next_page_token?:cursor …',
  ],

  // Notices by bot id. invest_in and invest_out contain amount and quote_investment in the quote coin. All notices have
  // update_time, including close, which means that the leader's bot has ended.
  'POST kolTApi/order_notification_list': ['Access', `order_list[${bot} timestamp?:ms]`, '…'],
  'GET kolTApi/copy_trade_list': ['Access', `${bot} copy_trade_hm_order_id?`, `results[${copiedBot}] …`],
  'GET kolTApi/copy_trade_list_v2': ['Access', `${bot} copy_trade_hm_order_id?`, `[${copiedBot}]`],
  'GET kolTApi/eb_lock_fund/list': [
    ['Access', 'None'],
    '',
    `[~hm_order_id ~hm_order_type ~base ~quote ~order_create_time:ms ${rankedBot} ~total_profit?:±Quote ` +
      '~latest_profits?[time:ms profit:±Quote] …]',
  ],
  'GET kolTApi/trading_bot/paired_exchange_orders': [
    'None',
    `${bot} page_token? limit?:count only_paired?:true|true trend?`,
  ],
  // Can also return an object with the points as results. For grids, profit only includes grid profit, unlike total_profit.
  'GET kolTApi/trading_bot/history_chart': [
    'None',
    `${bot} period`,
    '[timestamp:ms profit:±Quote total_profit?:±Quote balance:±Quote transaction:figure investment?:Quote ' +
      'quote_investment?:Quote quote_price?:Usdt price?:Price extra_margin?:Quote balance_in_usdt?:±Usdt ' +
      'total_profit_in_usdt?:±Usdt base_amount?:±Base quote_amount?:±Quote delta_grid_profit_usdt?:±Usdt …]',
  ],

  // The code 40000300 for a grid_v5 means that the bot is a gridV4 with the same id.
  'GET kolTApi/trading_bot/detail': assumedRow(['Access', 'None'], bot, botRecord),
  // rota is the return for the whole running time, …_ror that of a period, and mdd the maximum drawdown.
  'GET kolTApi/trading_bot/overview': assumedRow(
    ['Access', 'None'],
    bot,
    'rota:±Ratio apr:±Ratio seven_day_ror:±Ratio thirty_day_ror:±Ratio half_year_ror:±Ratio rota_usdt?:±Ratio ' +
      'seven_day_ror_usdt?:±Ratio thirty_day_ror_usdt?:±Ratio half_year_ror_usdt?:±Ratio mdd:±Fraction seven_day_mdd:±Fraction ' +
      'thirty_day_mdd:±Fraction half_year_mdd:±Fraction total_income:±Quote',
  ),
  'GET kolTApi/trading_bot/operation_list': assumedRow(
    ['Access', 'None'],
    `${bot} limit?:count page_token?`,
    'list[timestamp:ms hm_order_type payload?{…} …] next_page_token?:cursor …',
  ),
  // Unlike the lists above, the next two expect the token of the next page as next_page_token.
  'GET kolTApi/trading_bot/daily_profit': assumedRow(
    ['Access', 'None'],
    `${bot} limit?:count next_page_token?`,
    'records?[timestamp:ms profit?:±Quote staking_profit?:±Coin coin api?:±Ratio ~count?:count …] ' +
      'next_page_token?:cursor …',
  ),
  // api is the annual rate; the server spells it like this.
  'GET kolTApi/trading_bot/daily_profit_detail': assumedRow(
    ['Access', 'None'],
    `${bot} day_ts:ms coin? limit?:count next_page_token?`,
    'profit:±Quote api:±Ratio count:figure timestamp:time coin records?[…] next_page_token?:cursor …',
  ),
  'GET kolTApi/trading_bot/signal_history': assumedRow(
    ['Access', 'None'],
    `${bot} base? limit?:count page_token?`,
    'symbols?[base …] signals?[~base ~signal ~price:Price ~create_time:ms …] next_page_token?:cursor …',
  ),
  'GET kolTApi/trading_bot/signal_kline_history': assumedRow(['Access', 'None'], `${bot} …`),
  'GET kolTApi/trading_bot/opening_sub_order_list': 'assumed',
  // Only the ranking by profit requires rank_type.
  'GET kolTApi/copy_trade_investment_ranking': assumedRow(
    ['Access', 'None'],
    `${bot} limit?:count page_token?`,
    `list?[${copier} …] …`,
  ),
  'GET kolTApi/copy_trade_profit_ranking': assumedRow(
    ['Access', 'None'],
    `${bot} rank_type limit?:count page_token?`,
    `list?[${copier} …] …`,
  ),
  // Status of an additional purchase. finished and failed are final.
  'GET kolTApi/enhanced_aip/transfer_info': assumedRow('Access', 'action_id hm_order_id', 'status …'),
  'GET kolTApi/smart_copy/arbitrage_stat': assumedRow('Access', '…'),
  // Prepares a request that the app then sends. A stop of "0" means none. keyInfo is the user's API key without its secret; it is
  // missing for previews (ROTA_RANK). swap_key_id is a fixed placeholder. For an additional purchase of a recurring plan, it is
  // assumed that the action is invest_in and copy_hm_order_id is the plan's own id.
  'POST kolTApi/order_action': assumedRow(
    ['Access', 'None'],
    'resource:ROTA_RANK|ROTA_RANK hm_order_type copy_hm_order_id action:open|open amount:blank key_id:blank ' +
      'swap_key_id:swap_key_id|swap_key_id / ' +
      'hm_order_type copy_hm_order_id action:open|invest_in amount:blank key_id:blank ' +
      'swap_key_id:swap_key_id|swap_key_id keyInfo{market?:blank cloudKeyId?:blank ' +
      'apiKey?{exchange key_id alias:blank}} base? leverage?:Times compound?:flag profit_stop_ratio?:Fraction ' +
      'loss_stop_ratio?:-Fraction signal_param?:text|object follow_type? ~once_amount?:Quote ~profit_stop_amount?:Quote ' +
      '~loss_stop_amount?:-Quote sub_order_ids?:texts',
    'method:asTold path payload?:asTold',
  ),
  // The body is the payload of the response above.
  'POST kolTApi/order_action/{open|invest_in}': assumedRow(
    ['bare Access', 'Access', 'AccessAndSpot signed', 'FullToken signed'],
    '…',
    'action_id hm_order_id …',
  ),
};

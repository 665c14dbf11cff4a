import { chosen, type Rows } from './row';

const bot = 'hm_order_id hm_order_type';
// Only copy bots are known to tell their leader's name, and only hedges that their settings are hidden.
const botRecord = `${bot} hm_order_data{~kol_nickname?:blank ~parameter_hidden?:flag …} base?:blank quote?:blank exchange?:blank status create_time:ms bot_name?:blank …`;
// webshare is a copy from a link. Whose copy_type is another one (ratio_rank, copy_again, reverse) names its source, but
// follows nobody.
const copy = `copy_type:copy_trade|webshare copy_from ${botRecord}`;

// Whether it runs, and what its leader takes, is told by the bot's own record alone. Lists add rota, its whole return.
export const publishedBot =
  `${bot} user_id:id ~nickname?:blank ~head_path?:blank bot_name investment_token base_list:texts order_create_time:ms precision:count ` +
  'invest_num:number invest_num_amount:Coin is_copy_trade?:flag signal_expired_at?:ms|-1|0 cate_type?:blank ' +
  'order_param_option?{…} trade_type?:blank trend?:blank custom_type?:blank leverage?:Times is_top?:toggle is_hidden?:toggle ' +
  'base?:blank quote?:blank base_precision?:count current_invest?{…} ~rota?:±Ratio';

// All of them go back with a change, as they were read.
const sharing =
  'fee_rate:Fraction allow_parameter_hidden:flag parameter_hidden:flag extra_data{…} enable_follow_closed:flag';

/** Somebody who copies a bot, as rankings tell: made up here, like all of the next. */
const copier = '~nickname?:blank ~investment_amount?:Coin ~profit?:±Quote ~investment_token?';
/** What nobody has settled of the bots in a ranking. */
const ranked =
  '~bot_name?:blank ~nickname?:blank ~rota?:±Ratio ~copy_count?:count ~leverage?:Times ~trend?:blank';

export const published: Rows = {
  // Makes the settings when they are first read: for whoever only looks, that is too early.
  // shared_ration is spelled so; it is the share_ratio that is sent back. unique_id names the link.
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

  // runtime_… are days, rota_… percent: 5 is 5 %. An end of 0 is no bound.
  'GET kolPApi/ranking/rota_list': [
    'None',
    'runtime_start?:0|1|2 runtime_end?:0|1|2|7 rota_start?:0|5|10|20|50|80|100 rota_end?:0|5|10|20|50|80|100 …',
    `list?[hm_order_id ~hm_order_type base quote order_create_time:ms ${ranked} …] next_page_token?:cursor …`,
  ],
  'GET kolPApi/ranking/{market_list|order_list}': [
    'None',
    '…',
    `~list?[~hm_order_id ~hm_order_type ~base ~quote ~order_create_time:ms ${ranked} ~bot_count?:count ` +
      '~gaining_count?:count …] next_page_token?:cursor …',
  ],

  // By order id; invest_in and invest_out hold amount and quote_investment in the quote coin. All have an update_time,
  // also close: the leader has ended the bot.
  'POST kolTApi/order_notification_list': ['Access', `order_list[${bot} timestamp?:ms]`, '…'],
  'GET kolTApi/copy_trade_list': ['Access', `${bot} copy_trade_hm_order_id?`, `results[${copy}] …`],
  'GET kolTApi/copy_trade_list_v2': ['Access', `${bot} copy_trade_hm_order_id?`, `[${copy}]`],
  'GET kolTApi/eb_lock_fund/list': [
    ['Access', 'None'],
    '',
    `[~hm_order_id ~hm_order_type ~base ~quote ~order_create_time:ms ${ranked} ~total_profit?:±Quote ` +
      '~latest_profits?[time:ms profit:±Quote] …]',
  ],
  'GET kolTApi/trading_bot/paired_exchange_orders': [
    'None',
    `${bot} page_token? limit?:count only_paired?:true|true trend?`,
  ],
  // A record may hold the points as results, too. Grids have total_profit; their profit is that of the grid alone.
  'GET kolTApi/trading_bot/history_chart': [
    'None',
    `${bot} period`,
    '[timestamp:ms profit:±Quote total_profit?:±Quote balance:±Quote transaction:figure investment?:Quote ' +
      'quote_investment?:Quote quote_price?:Usdt price?:Price extra_margin?:Quote balance_in_usdt?:±Usdt ' +
      'total_profit_in_usdt?:±Usdt base_amount?:±Base quote_amount?:±Quote delta_grid_profit_usdt?:±Usdt …]',
  ],

  // The code 40000300 sends who asks for a grid_v5 to the gridV4 of the same id.
  'GET kolTApi/trading_bot/detail': chosen(['Access', 'None'], bot, botRecord),
  'GET kolTApi/trading_bot/overview': chosen(
    ['Access', 'None'],
    bot,
    'rota:±Ratio apr:±Ratio seven_day_ror:±Ratio thirty_day_ror:±Ratio half_year_ror:±Ratio rota_usdt?:±Ratio ' +
      'seven_day_ror_usdt?:±Ratio thirty_day_ror_usdt?:±Ratio half_year_ror_usdt?:±Ratio mdd:±Fraction seven_day_mdd:±Fraction ' +
      'thirty_day_mdd:±Fraction half_year_mdd:±Fraction total_income:±Quote',
  ),
  'GET kolTApi/trading_bot/operation_list': chosen(
    ['Access', 'None'],
    `${bot} limit?:count page_token?`,
    'list[timestamp:ms hm_order_type payload?{…} …] next_page_token?:cursor …',
  ),
  // Published bots page by next_page_token, one's own by page_token.
  'GET kolTApi/trading_bot/daily_profit': chosen(
    ['Access', 'None'],
    `${bot} limit?:count next_page_token?`,
    'records?[timestamp:ms profit?:±Quote staking_profit?:±Coin coin api?:±Ratio ~count?:count …] ' +
      'next_page_token?:cursor …',
  ),
  // api is spelled so.
  'GET kolTApi/trading_bot/daily_profit_detail': chosen(
    ['Access', 'None'],
    `${bot} day_ts:ms coin? limit?:count next_page_token?`,
    'profit:±Quote api:±Ratio count:figure timestamp:time coin records?[…] next_page_token?:cursor …',
  ),
  'GET kolTApi/trading_bot/signal_history': chosen(
    ['Access', 'None'],
    `${bot} base? limit?:count page_token?`,
    'symbols?[base …] signals?[~base ~signal ~price:Price ~create_time:ms …] next_page_token?:cursor …',
  ),
  'GET kolTApi/trading_bot/signal_kline_history': chosen(['Access', 'None'], `${bot} …`),
  'GET kolTApi/trading_bot/opening_sub_order_list': 'chosen',
  // Only the ranking by profit is told by which it ranks.
  'GET kolTApi/copy_trade_investment_ranking': chosen(
    ['Access', 'None'],
    `${bot} limit?:count page_token?`,
    `list?[${copier} …] …`,
  ),
  'GET kolTApi/copy_trade_profit_ranking': chosen(
    ['Access', 'None'],
    `${bot} rank_type limit?:count page_token?`,
    `list?[${copier} …] …`,
  ),
  // What an order action has moved into a plan. finished and failed are final.
  'GET kolTApi/enhanced_aip/transfer_info': chosen('Access', 'action_id hm_order_id', 'status …'),
  'GET kolTApi/smart_copy/arbitrage_stat': chosen('Access', '…'),
  // Names the request that does it, and does nothing itself. A stop of "0" is none. keyInfo is the user's key without a secret:
  // apiKey is its record, alias is empty. Who only looks (ROTA_RANK) has none. "Buy once" of a running plan is an invest_in whose
  // copy_hm_order_id is the plan itself: that was chosen here.
  'POST kolTApi/order_action': chosen(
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
  // The body is the payload as it was given.
  'POST kolTApi/order_action/{open|invest_in}': chosen(
    ['bare Access', 'Access', 'AccessAndSpot signed', 'FullToken signed'],
    '…',
    'action_id hm_order_id …',
  ),
};

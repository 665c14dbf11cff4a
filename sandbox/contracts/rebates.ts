import type { Rows } from './row';

const feeRates = 'maker_fee_rate:figure taker_fee_rate:figure …';
const membership =
  'vip:id realtime_btc_amount:figure realtime_usdt_amount:figure realtime_future_btc_amount:figure ' +
  'realtime_future_usdt_amount:figure coin_fee_rate:figure leverage_fee_rate:figure futures_maker_fee_rate:figure ' +
  'futures_taker_fee_rate:figure coin_maker_fee_rate:figure coin_taker_fee_rate:figure leverage_maker_fee_rate:figure ' +
  'leverage_taker_fee_rate:figure invest_usdt_amount:figure …';
// What the invited get of the fee, as fractions: 0.1 is 10 %.
const parts =
  'param_ratio?:share prep_param_ratio?:share trelm_param_ratio?:share prep_bot_param_ratio?:share';
// default is 1 for one code, as a number or a text. What codes have brought is told in USDT.
const shareCode =
  `~share_code default?:toggle ~remark:blank ${parts} ~invite_count:count ~trade_count:count ~rebate_total:decimal ` +
  '~create_time:ms ~client_order_id?';
const rebateType = 'PERPETUAL|SPOT|LEVERAGE_TOKEN|ARBITRAGE|DUAL|PERPETUAL_BOT';

const sums =
  'rebate_total:decimal spot_trade_total:decimal prep_trade_total:decimal prep_bot_trade_total?:decimal ' +
  'invite_count:count invite_deposit_count:count invite_rebate_count:count';
// level_ration is spelled so.
const level = '{current_level_data{level_ration:share trade_total:decimal …}}';

export const rebates: Rows = {
  // vip is a number, or mm for a market maker.
  'GET rebateHost/vip/': [['Access', 'bare Access'], '', membership],
  'GET rebateHost/vip/{levels|benefits}/': 'chosen',
  'GET rebateHost/level/': [
    ['Access', 'bare Access'],
    '',
    'rebate_level?:0|10|20|25|30|pro current_level?{level:id invite_number?:figure …} next_level?{level:id invite_number?:figure …} current_invite_number?:figure …',
  ],
  // Fee rates are fractions: 0.0002 is 0.02 %. pair is BTC_USDT here; pairs is repeated, one pair each.
  'GET rebateHost/user_fee': ['Access', 'pair', feeRates],
  'GET rebateHost/user_fees': ['Access', 'pairs?:texts|text', `fee_rates[pair ${feeRates}] …`],
  'GET rebateHost/v2/velkor_link': ['Access', '', 'share_code …'],
  'POST rebateHost/v2/bind_inviter': 'chosen',
  'GET rebateHost/v2/my_inviter': [['Access', 'bare Access'], '', 'share_code?:blank user_id?:id …'],
  // Sums are worth in USDT; yesterday holds that day's own. All rates are fractions: 0.3 is 30 %.
  'GET rebateHost/v2/rebate_full': [
    'Access',
    '',
    `basic_info{current{${sums} invite_deposit_count_all:count} yesterday{${sums}}} ` +
      `rebate_level{user_tag spot${level} prep${level} prep_bot?${level} trelm${level}} ` +
      'max_cashback_rate{spot_rate:number prep_rate:number trelm_rate:number} …',
  ],
  // Worth in USDT when it was paid.
  'GET rebateHost/v2/rebate_stat': [
    'Access',
    '',
    `rebate_stat{~total:decimal ~yesterday:decimal ~kinds[~rebate_type:${rebateType} ~total:decimal ~yesterday:decimal]}`,
  ],
  // A day (UTC) without rebates is left out, and so is a kind. The first day comes first.
  'GET rebateHost/v2/rebate_history': [
    'Access',
    'start_time:date end_time:date',
    `list?[~date:date ~total:decimal ~kinds[~rebate_type:${rebateType} ~value:decimal]] …`,
  ],
  'GET rebateHost/v2/invite_link_list': [
    'Access',
    '',
    'list?[~share_code ~remark:blank ~invite_count:count ~rebate_total:decimal …] …',
  ],
  // total counts the users of all pages; the first page is 1. Names are masked.
  'GET rebateHost/v2/invite_user_list': [
    'Access',
    'page:count page_size:count',
    'list?[~user_id ~nickname:blank ~share_code ~register_time:ms ~has_deposited:flag ~has_traded:flag ' +
      '~rebate_total:decimal …] total:count …',
  ],
  'GET rebateHost/v2/share_code_list': ['Access', '', `list?[${shareCode} …] …`],
  'POST rebateHost/v2/create_share_code': [
    'Access',
    `${parts} remark:blank default?:1|1 client_order_id?:ownId`,
    shareCode,
  ],
  // What is left out stays as it is.
  'POST rebateHost/v2/share_code_operation': [
    'Access',
    `share_code ${parts} remark?:blank default?:1|1`,
    shareCode,
  ],
  // Nothing is told of those whom nobody has invited.
  'GET rebateHost/v2/bound_share_code_info': [
    'Access',
    '',
    `~share_code? ~user_id? ~nickname?:blank ${parts} …`,
  ],
  // A rebate is paid for the fees of others, a cashback for one's own; each in the fee's coin.
  'GET rebateHost/v2/commission/rebates': [
    'Access',
    'commission_type:rebate|cashback next_page_token? limit:count',
    `rebates?[~rebate_id ~coin ~value:decimal ~rebate_type:${rebateType} ~timestamp:ms …] next_page_token?:cursor …`,
  ],
  'POST rebateHost/v2/kol/benefit/transaction': ['Access', 'start_time:ms end_time:ms page_size:count …'],

  'GET brokerApiHost/commission/statistics/users/': [
    'Access',
    '',
    'child_node_count:figure total_node_count:figure …',
  ],
  'GET brokerApiHost/commission/rebates/': [
    'Access',
    'limit:500|500',
    `[coin timestamp:ms value:figure rebate_type:${rebateType} …]`,
  ],
  // The first one's value is the total, in USDT.
  'GET brokerApiHost/commission/': ['Access', 'from?:ms', '[value:figure …]'],
};

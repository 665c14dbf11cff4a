// Describes requests and responses of the real earn services.

import { assumedRow, type Rows } from './row';

// Accepted tokens (`[]`: any), request and response by path: see row.ts. The notation of fields.ts, in short: `a?` can be missing,
// `~a` is assumed, `a:x|y` is one of these values, `a:x|x` always x, and `a:Price|` can be empty.

const account = 'account_id:1|1';
// The token identifies the API key. Its market and id are optional.
const apiKeyFields = 'market? cloudKeyId?';
const page = `limit:count page_token?:blank ${apiKeyFields}`;
const clientIdField = 'client_order_id?:ownId';

// Some rates are percentages, others fractions. figures.ts explains the units, such as `Ratio`.
const rates =
  'apr?:±Ratio extra_apr?:±Ratio promoted_duration?{from_ts:time to_ts:time} twenty_four_hour_apr?:±Percent ' +
  'public_lending_apr?{one_day_avg_apr?:±Percent seven_day_apr?:±Percent thirty_day_apr?:±Percent} ' +
  'product_funding_rate?{expected_apr?:±Percent latest_rate?:±Percent} aum_rate?:Percent ' +
  'external_management_fee_rate?:Percent';
const limits = 'lock_days?:figure min_amount?:Coin max_amount?:Coin';
const times =
  'profit_effective_time?:time profit_info?{profit_effect_duration?:figure profit_issue_duration?:figure} ' +
  'settlement_time_of_day?:blank estimated_end_time?:time';
// The positions of redeem_fees and attributes in the record are assumed.
const productFields =
  `product_id product_name product_desc?:blank coin ${limits} ${rates} ${times} ` +
  '~redeem_fees?[before_invest_duration:id rate:±Ratio] ~attributes?:texts parent_composite_group_id?:id';
// invested_amount doesn't include unclaimed_profit.
const compositePart = `${productFields} invested_amount?:Coin unclaimed_profit?:Coin user_quota?:Coin product_quota?:Coin …`;
const product = `${productFields} include_additional_staking_reward?:toggle composite_products?[${compositePart}] …`;
const unclaimedProfit = 'product_id coin amount:Coin product_profit_amount:Coin bonus_profit_amount:Coin …';
// Amounts have no sign: op_type determines the direction. status and the fields after it are only set for op_type "stake".
const record =
  'op_type coin amount:Coin timestamp:time ~id?:id ~product_id?:id ~unique_id?:ownId apr?:±Ratio ' +
  '~funding_rate?:±Ratio txid?:id ~fee?:Coin ~status?:blank ~left_amount?:Coin ~repeat?:toggle ~estimated_end_time?:time';
const recordPage = `~records[${record} …] ~pagination{~cur_page:count ~total_rows:count} …`;
// bonus_rate increases the rate relatively: 0.1 turns 10% into 11%. effective_days start at use_time.
const coupon =
  'txid product_id?:id bonus_rate?:Fraction use_time?:time effective_days?:figure maturity_time?:time ' +
  '~state?:unused|using|settling|settled|expired ~expire_time?:time ~supported_product_ids?:texts ~max_amount?:Coin …';

const deposit =
  'amount:Coin client_deposit_id coin status confirm_time?:time create_time?:time deposit_type?:blank fee?:Coin';
const terms =
  'coin can_invest:toggle can_redeem:toggle daily_interest:figure invest_quota:Coin left_invest_quota:Coin ' +
  'left_redeem_quota:Coin min_invest:Coin min_redeem:Coin redeem_quota:Coin …';
const lendState = 'investment_state:SUBMITTED|CONFIRMED|FILLED|CANCELLED|REJECTED';
// The name of the field settle_state is assumed.
const loan =
  `order_id ${lendState} ~settle_state:UNSETTLED|SETTLING|PAID|DEFAULT|CLOSEOUT_SETTLING|CLOSEOUT_PAID ~coin ` +
  '~amount:Coin ~loan_coin ~loan_amount:Coin ~apr:±Ratio ~interest:Coin ~penalty?:Coin ~repay_amount:Coin ' +
  '~return_coin ~return_amount:Coin ~closeout_price:Price ~auto_repay:flag ~create_time:time ~end_time:time ' +
  '~repay_until:time …';
const loanProduct =
  'product_id ~base ~quote ~apr:±Ratio ~min_amount:Coin ~max_amount:Coin ~price:Price ~term_days:count …';
const profits = 'coin amounts:±Coin …';

// module_tag is the product line, such as "staking".
export const earn: Rows = {
  'GET stakingHost/products': [
    ['Access', 'None'],
    'module_tag? visibilitys?:blank product_id?',
    `[${product}]`,
  ],
  'GET stakingHost/balance': [
    'Access',
    `${account} module_tag product_id?:blank product_ids? with?:overall_profit|overall_profit coin?`,
    // The format of overall_profit is assumed.
    '[product_id coin amount:Coin ~overall_profit?:±Coin ~profit_24h?:±Coin …]',
  ],
  // from and to are in milliseconds.
  'GET stakingHost/profit_sum': [
    'Access',
    'coin op_type:issue_profit|issue_profit product_id:blank from:blank to:blank module_tag',
    'product_id?:blank coin?:blank amount?:Coin …',
  ],
  'GET stakingHost/profit_history': [
    'Access',
    'product_id:count op_type:blank page_no:count page_size:count module_tag from:blank to:blank',
    recordPage,
  ],
  'GET stakingHost/profit_history_by_day': [
    'Access',
    'product_id:count timezone:blank timestamp_cursor:cursor days_back:count module_tag',
    `[~timestamp:time ~amount:Coin ~records[${record} …] …]`,
  ],
  'GET stakingHost/transactions': [
    'Access',
    `${account} product_id:count op_type:blank page_no:count page_size:count module_tag simplify:true|true`,
    recordPage,
  ],
  'GET stakingHost/profit_unclaimed': ['Access', 'coin product_id:blank module_tag', unclaimedProfit],
  'GET stakingHostV2/profit_unclaimed': ['Access', 'coin product_ids module_tag', `[${unclaimedProfit}]`],
  'GET stakingHost/info/lending_apr': ['Access', 'module_tag product_id period'],
  'GET stakingHost/invest_portfolio_rebalancing': [
    'Access',
    'product_id timestamp?:time latest?:true|true module_tag',
    '~timestamp:time ~records[~product_id ~product_name ~weight_before?:Fraction ~weight_after?:Fraction ' +
      '~latest_funding_rate?:±Percent …] …',
  ],
  // repeat renews a stake automatically. Batch requests don't support it.
  'POST stakingHost/stake_batch?module_tag': [
    'Access',
    'unique_id:ownId orders[coin product_id amount:Coin unique_id repeat:false|false]',
  ],
  'POST stakingHost/unstake_batch?module_tag': [
    'Access',
    'unique_id:ownId unstake_requests[product_id amount:Coin]',
  ],
  'POST stakingHost/stake/{id}?module_tag': ['Access', '…'],
  'POST stakingHost/claim_profits': ['Access', `${account} coin amount:Coin product_id unique_id:ownId`],
  'GET stakingHost/bonus_coupon/list': [
    'Access',
    'module_tag product_id:blank page_size:count page_no:count business_state:blank business_states:blank ' +
      'supported_product_ids:blank scenario:blank field:blank order',
    `pagination{cur_page:count total_rows:count …} records[${coupon}] …`,
  ],
  'GET stakingHost/bonus_coupon/detail': ['Access', 'module_tag txid', coupon],
  'POST stakingHost/bonus_coupon/use?module_tag': [
    'Access',
    '[unique_id:ownId txid target_product_id]',
    `[${coupon}]`,
  ],
  'GET stakingHost/activity/activity_info': [
    ['Access', 'None'],
    'module_tag activity_key',
    '[begin_at:ms end_at:ms …]',
  ],
  'POST stakingHost/activity/create_bonus_order?module_tag': [
    'Access',
    'product_id coin amount:Coin unique_id:ownId source_channel',
  ],

  'GET stakingHost/product_detail': assumedRow([], '…', product),
  'GET stakingHost/product_composition': assumedRow(
    [],
    '…',
    'records[~product_id ~weight:Fraction ~latest_funding_rate:±Percent …] …',
  ),
  'GET stakingHost/aum_rate_config': assumedRow(
    [],
    '…',
    'old_aum_rate?:figure bonus_order_invest_min?:Coin product_card_apr_display_mode? vip_level_benefits? ' +
      'vip_questionnaire_link? …',
  ),
  'GET stakingHost/history_rates': assumedRow([], '…', 'records[~time:time ~rate:±Ratio …] …'),
  // The lower of both quotas applies.
  'GET stakingHost/user_quota': assumedRow(
    'Access',
    'module_tag',
    'products[product_id user_quota_available:Coin product_quota_available:Coin …] …',
  ),
  'GET stakingHost/{next_profit_time|user_customization}': 'assumed',
  'POST stakingHost/stake?module_tag?': assumedRow(
    'Access',
    'coin product_id amount:Coin unique_id:ownId repeat:flag',
  ),
  // unstake_id is the txid of a stake, to redeem only that one.
  'POST stakingHost/unstake?module_tag?': assumedRow(
    'Access',
    'coin product_id amount:Coin unique_id:ownId unstake_id?',
  ),
  'POST stakingHost/{claim_all_profits|claim_all_profits_batch}': 'assumed',

  'GET FM_HOST/deposit/coins/': ['AccessAndSpot', 'coin?', `coins?[${terms}] …`],
  'POST FM_HOST/deposit/{invest|redeem|collect}/': ['AccessAndSpot', '…', 'client_deposit_id …'],
  // Only SUCCESS and FAILED are final.
  'GET FM_HOST/deposit/invest/': ['AccessAndSpot', 'client_deposit_id', `${deposit} reason?:blank …`],
  'GET FM_HOST/deposit/redeem/': ['AccessAndSpot', 'client_deposit_id', `${deposit} …`],
  'GET FM_HOST/deposit/records/': ['AccessAndSpot', 'coin? …', `records?[${deposit} …] …`],
  'GET FM_HOST/deposit/positions/': ['AccessAndSpot', '', 'positions?[…] …'],
  'GET FM_HOST/deposit/interests/': ['AccessAndSpot', 'coin? …', 'interests?[…] …'],
  'GET FM_HOST/deposit/accrue/': ['AccessAndSpot', '', 'accrues?[…] …'],

  'GET FM_HOST/lottery/{coins|deribit_application}/': ['AccessAndSpot', apiKeyFields],
  'GET FM_HOST/lottery/{products|product}/': ['AccessAndSpot', '…'],
  'GET FM_HOST/lottery/product/prizeratio/': [
    'AccessAndSpot',
    `base best_ask_price:Price price:Price quantity:figure ${apiKeyFields}`,
    'prize_ratio?:figure …',
  ],
  'POST FM_HOST/lottery/invest/': ['AccessAndSpot', '…'],
  'GET FM_HOST/lottery/invest/': ['AccessAndSpot', `order_id:id ${apiKeyFields}`],
  'GET FM_HOST/lottery/invest/{records|paids}/': ['AccessAndSpot', page],
  'POST FM_HOST/lottery/invest/{collect|close}/': [
    'AccessAndSpot',
    `order_id:id ${apiKeyFields} ${clientIdField}`,
  ],

  'GET FM_HOST/structured_lend/application/': ['AccessAndSpot', apiKeyFields, 'status:ACCEPTED|REJECTED …'],
  'GET FM_HOST/structured_lend/coins/': ['AccessAndSpot', apiKeyFields, 'coins?:texts …'],
  'GET FM_HOST/structured_lend/products/': [
    'AccessAndSpot',
    `base ${apiKeyFields}`,
    `products?[${loanProduct}] mode_rules?[~mode ~loan_ratio:Fraction ~closeout_ratio:Fraction …] …`,
  ],
  'GET FM_HOST/structured_lend/product/': ['AccessAndSpot', 'product_id …', loanProduct],
  'GET FM_HOST/structured_lend/invest/seq_number/': ['AccessAndSpot', apiKeyFields, '~seq_number:id …'],
  'POST FM_HOST/structured_lend/invest/': assumedRow(
    'AccessAndSpot',
    `product_id amount:Coin mode auto_repay:flag seq_number:id ${apiKeyFields} …`,
  ),
  'GET FM_HOST/structured_lend/invest/': ['AccessAndSpot', `order_id ${apiKeyFields}`, loan],
  'GET FM_HOST/structured_lend/invest/{records|paids}/': [
    'AccessAndSpot',
    page,
    `~records[${loan}] ~next_token?:cursor …`,
  ],
  // Unlike the other paths of FM_HOST, this one has no slash at its end.
  'POST FM_HOST/structured_lend/invest/close': ['AccessAndSpot', `order_id ${apiKeyFields} ${clientIdField}`],
  'POST FM_HOST/structured_lend/invest/{collect|manual_repay}/': [
    'AccessAndSpot',
    `order_id ${apiKeyFields} ${clientIdField}`,
  ],

  'GET FMHostV2/fixed_deposit/products/': ['AccessAndSpot', apiKeyFields],
  'GET FMHostV2/fixed_deposit/product/': ['AccessAndSpot', '…'],
  'GET FMHostV2/fixed_deposit/product/{summary|daily_interests|events}/': ['AccessAndSpot', '…'],
  'POST FMHostV2/fixed_deposit/invest/': ['AccessAndSpot', '…'],
  'GET FMHostV2/fixed_deposit/invest/records/': ['AccessAndSpot', '…'],
  'POST FMHostV2/fixed_deposit/invest/modify/': [
    'AccessAndSpot',
    `invest_id:id auto_reinvest:flag ${apiKeyFields} ${clientIdField}`,
  ],
  'POST FMHostV2/fixed_deposit/invest/redeem/': [
    'AccessAndSpot',
    `invest_id:id ${apiKeyFields} ${clientIdField}`,
  ],

  'GET FMHost/statistic/property/': [
    'AccessAndSpot',
    apiKeyFields,
    `arbitrage_orders[~hm_order_id? ~hm_order_type? ~base? ~quote? investment?:Usdt cur_profit_list?[${profits}] all_profit_list?[${profits}] ` +
      `pure_profit_list?[${profits}] …] lending_coins[coin total:Coin cur_interest:Coin accrue?{coin amount:Coin …} …] ` +
      'structured_balance[coin free:Coin frozen:Coin …] …',
  ],
  // interval is a number of days like 7day.
  'GET FMHost/arbitrage/profit_line/': [
    'AccessAndSpot',
    `interval hm_order_type ${apiKeyFields}`,
    'list?[coin timestamp:time amount:±Coin …] …',
  ],
  'GET FMHost/arbitrage/wallet/': [
    'AccessAndSpot',
    `hm_order_type ${apiKeyFields}`,
    `invest_list?[swap_base investment:Usdt …] day_profit_list?[${profits}] …`,
  ],
  // list is an object with a list for each coin.
  'GET FMHost/dual/profit_line/': ['AccessAndSpot', `interval ${apiKeyFields}`, 'list?{…} …'],
  'GET FMHost/dual/wallet/': ['AccessAndSpot', apiKeyFields, 'all_profit_list?[coin ~amounts:±Coin …] …'],
};

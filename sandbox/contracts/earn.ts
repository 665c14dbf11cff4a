// Requests and responses of the real earn services.
// No real server has confirmed yet what is "assumed".

import { coinAmount, fraction, percent, price, ratio, signed, usdt } from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyText,
  boolean,
  clientId,
  cursor,
  id,
  integer,
  looseBoolean,
  numeric,
  text,
  textList,
  timestamp,
  timestampMs,
} from './values';

/**
 * Describes, as data, what the staking, deposit, lottery, lending, fixed-deposit and profit
 * services accept and return. The `earn` table at the end is keyed by method, host and path, and
 * its entries mostly name the tokens, the query or body, and the response. The constants before it
 * are shared groups of fields that get spread or nested into those entries, so one change here can
 * alter several contracts at once. They are read while the module loads, so a group has to stand
 * above everything that uses it, or loading ends with a ReferenceError.
 */
const account = { account_id: 1 };
// The token identifies the API key. Its market and id are optional.
const apiKeyFields = { market: optional(text), cloudKeyId: optional(text) };
/**
 * Serves as the whole query of the `{records|paids}` lists of lottery and structured_lend, which
 * is why it already contains the API key fields. limit is required here, unlike in the constant of
 * the same name in dual.ts, which also lacks the key fields. A first request can leave out
 * page_token, and the structured_lend list may return a next_token for going on. The staking lists
 * don't use this: they count pages with page_no and page_size.
 */
const page = { limit: integer, page_token: optional(anyText), ...apiKeyFields };
/**
 * Spread into POST bodies that act on an existing lottery order, loan or fixed deposit, such as
 * collect, close, manual_repay and redeem. It is optional there, so those requests are also valid
 * without it. The staking services use another name for such an id, unique_id, and require it in
 * stake, unstake and claim_profits, so the two can't be exchanged. Creating a loan lists neither
 * of them: it requires the seq_number that a separate GET request returns.
 */
const clientIdField = { client_order_id: optional(clientId) };

// Some rates are percentages, others fractions.
const rates = {
  apr: optional(signed(ratio)),
  extra_apr: optional(signed(ratio)),
  promoted_duration: optional({ from_ts: timestamp, to_ts: timestamp }),
  twenty_four_hour_apr: optional(signed(percent)),
  public_lending_apr: optional({
    one_day_avg_apr: optional(signed(percent)),
    seven_day_apr: optional(signed(percent)),
    thirty_day_apr: optional(signed(percent)),
  }),
  product_funding_rate: optional({
    expected_apr: optional(signed(percent)),
    latest_rate: optional(signed(percent)),
  }),
  aum_rate: optional(percent),
  external_management_fee_rate: optional(percent),
};
/**
 * Reaches both whole products and the parts of composite ones, through productFields. Each field
 * can be missing, so a reader must handle a product that states a minimum but no maximum. The
 * amounts are coin amounts, not dollars. They are also separate from the quotas: with a max_amount
 * of 100 and a user_quota_available of 30 in the response of user_quota, 30 is the tighter bound,
 * although the product record alone would suggest 100.
 */
const limits = {
  lock_days: optional(numeric),
  min_amount: optional(coinAmount),
  max_amount: optional(coinAmount),
};
/**
 * Points in time use `timestamp` here, whereas begin_at and end_at of activity_info use
 * `timestampMs`, so values of the two kinds shouldn't be compared without checking their units.
 * profit_info is optional as a whole and so are both of its durations: it can be absent, empty or
 * half filled, and a reader has to check both levels. settlement_time_of_day is free text rather
 * than a timestamp, so it can't be used directly in date arithmetic. estimated_end_time also
 * occurs in `record`, but there it belongs to a single stake.
 */
const times = {
  profit_effective_time: optional(timestamp),
  profit_info: optional({
    profit_effect_duration: optional(numeric),
    profit_issue_duration: optional(numeric),
  }),
  settlement_time_of_day: optional(anyText),
  estimated_end_time: optional(timestamp),
};
// The positions of redeem_fees and attributes in the record are assumed.
const productFields = {
  product_id: text,
  product_name: text,
  product_desc: optional(anyText),
  coin: text,
  ...limits,
  ...rates,
  ...times,
  redeem_fees: assumed(optional(listOf({ before_invest_duration: id, rate: signed(ratio) }))),
  attributes: assumed(optional(textList)),
  parent_composite_group_id: optional(id),
};
// invested_amount doesn't include unclaimed_profit.
const compositePart = {
  ...productFields,
  invested_amount: optional(coinAmount),
  unclaimed_profit: optional(coinAmount),
  user_quota: optional(coinAmount),
  product_quota: optional(coinAmount),
  ...anyFields,
};
/**
 * Describes an entry of the products list as well as the single object that product_detail
 * returns. Of the named fields, just product_id, product_name and coin are required, so rates,
 * limits and times may all be missing. The parts in composite_products share productFields with
 * the product but declare no composite_products themselves, so the described nesting ends after
 * one level. A field added to productFields appears in both, while the invested amount and the
 * quotas are declared for the parts alone.
 */
const product = {
  ...productFields,
  include_additional_staking_reward: optional(looseBoolean),
  composite_products: optional(listOf(compositePart)),
  ...anyFields,
};
/**
 * Shared by two versions of profit_unclaimed that differ in shape: stakingHost takes one
 * product_id and returns a single object, stakingHostV2 takes product_ids and returns a list. Code
 * that switches hosts must therefore change both the query and the way it reads the result. The
 * amounts are unsigned and required, so having nothing to claim would be a 0 rather than a missing
 * field. claim_profits takes coin, amount and product_id under the same names.
 */
const unclaimedProfit = {
  product_id: text,
  coin: text,
  amount: coinAmount,
  product_profit_amount: coinAmount,
  bonus_profit_amount: coinAmount,
  ...anyFields,
};
// Amounts have no sign: op_type determines the direction. status and the fields after it are only set for op_type "stake".
const record = {
  op_type: text,
  coin: text,
  amount: coinAmount,
  timestamp: timestamp,
  ...allAssumed({ id: optional(id), product_id: optional(id), unique_id: optional(clientId) }),
  apr: optional(signed(ratio)),
  funding_rate: assumed(optional(signed(ratio))),
  txid: optional(id),
  ...allAssumed({
    fee: optional(coinAmount),
    status: optional(anyText),
    left_amount: optional(coinAmount),
    repeat: optional(looseBoolean),
    estimated_end_time: optional(timestamp),
  }),
};
/**
 * Response of both profit_history and transactions, which ask for a page with page_no and
 * page_size. There is no field for the number of pages or for a next page, so a caller has to
 * derive it: if total_rows is 45 and page_size is 20, 45 / 20 rounds up to 3 pages, the last with
 * 5 records. Both records and pagination are marked as assumed, unlike in the coupon list, which
 * therefore spells out its own pagination. profit_history_by_day nests the same records in days
 * and has no pagination.
 */
const recordPage = {
  records: assumed(listOf({ ...record, ...anyFields })),
  pagination: assumed(allAssumed({ cur_page: integer, total_rows: integer })),
  ...anyFields,
};
// bonus_rate increases the rate relatively: 0.1 turns 10% into 11%. effective_days start at use_time.
const coupon = {
  txid: text,
  product_id: optional(id),
  bonus_rate: optional(fraction),
  use_time: optional(timestamp),
  effective_days: optional(numeric),
  maturity_time: optional(timestamp),
  ...allAssumed({
    state: optional(oneOf('unused', 'using', 'settling', 'settled', 'expired')),
    expire_time: optional(timestamp),
    supported_product_ids: optional(textList),
    max_amount: optional(coinAmount),
  }),
  ...anyFields,
};

/**
 * Common part of the responses for a single investment, a single redemption and the list of
 * records. The POST requests return a client_deposit_id, with which the matching GET request then
 * asks for this state, so the id has to be kept until the status is final. status is plain text
 * and not a closed list, so a reader must treat an unknown value as still pending. anyFields is
 * left out here because each use adds it, and the response for an investment also adds a reason.
 */
const deposit = {
  amount: coinAmount,
  client_deposit_id: text,
  coin: text,
  status: text,
  confirm_time: optional(timestamp),
  create_time: optional(timestamp),
  deposit_type: optional(anyText),
  fee: optional(coinAmount),
};
/**
 * Conditions for one coin in the response of deposit/coins, where the list itself can be missing.
 * All named fields are required, but nothing here relates them to each other: can_invest may be
 * true while left_invest_quota is 5 and min_invest is 10, and then no amount fits both. A caller
 * has to check the flag, the minimum and the remaining quota together, and the same for redeeming.
 * daily_interest is merely numeric, so this contract doesn't tell whether it is a fraction or a
 * percentage.
 */
const terms = {
  coin: text,
  can_invest: looseBoolean,
  can_redeem: looseBoolean,
  daily_interest: numeric,
  invest_quota: coinAmount,
  left_invest_quota: coinAmount,
  left_redeem_quota: coinAmount,
  min_invest: coinAmount,
  min_redeem: coinAmount,
  redeem_quota: coinAmount,
  ...anyFields,
};
/**
 * Kept apart from the other fields of `loan` because its name and values aren't marked as assumed.
 * It tells how far the order itself got, while settle_state follows the repayment, so a reader
 * needs both: FILLED with UNSETTLED is a running loan, FILLED with PAID a finished one. The list
 * is closed and shorter than that of the dual orders, which also have INIT and PARTIAL_FILLED, so
 * the two shouldn't be merged.
 */
const lendState = { investment_state: oneOf('SUBMITTED', 'CONFIRMED', 'FILLED', 'CANCELLED', 'REJECTED') };
// The name of the field settle_state is assumed.
const loan = {
  order_id: text,
  ...lendState,
  ...allAssumed({
    settle_state: oneOf('UNSETTLED', 'SETTLING', 'PAID', 'DEFAULT', 'CLOSEOUT_SETTLING', 'CLOSEOUT_PAID'),
    coin: text,
    amount: coinAmount,
    loan_coin: text,
    loan_amount: coinAmount,
    apr: signed(ratio),
    interest: coinAmount,
    penalty: optional(coinAmount),
    repay_amount: coinAmount,
    return_coin: text,
    return_amount: coinAmount,
    closeout_price: price,
    auto_repay: boolean,
    create_time: timestamp,
    end_time: timestamp,
    repay_until: timestamp,
  }),
  ...anyFields,
};
/**
 * Used for the list of loan products and for the request of a single one. product_id is the one
 * named field that isn't assumed, and it is also what a new loan sends back. Unlike in `limits`,
 * the minimum and maximum are required here. The ratios for lending and closeout are not part of a
 * product: they come in mode_rules beside the list, and the order picks one by its mode.
 */
const loanProduct = {
  product_id: text,
  ...allAssumed({
    base: text,
    quote: text,
    apr: signed(ratio),
    min_amount: coinAmount,
    max_amount: coinAmount,
    price: price,
    term_days: integer,
  }),
  ...anyFields,
};
/**
 * Despite its plural name, amounts is one signed number, negative for a loss. Each entry names its
 * own coin, so entries may be added up only per coin: -0.5 of one coin and 20 of another have no
 * common sum without prices. The arbitrage lists of statistic/property and the daily profits of
 * arbitrage/wallet use this shape. dual/wallet repeats it because amounts is still assumed there,
 * and profit_line calls its value amount, so the readers of these responses can't share a field
 * name.
 */
const profits = { coin: text, amounts: signed(coinAmount), ...anyFields };

// module_tag is the product line, such as "staking".
export const earn: Contracts = {
  'GET stakingHost/products': {
    tokens: ['Access', 'None'],
    query: { module_tag: optional(text), visibilitys: optional(anyText), product_id: optional(text) },
    response: listOf(product),
  },
  'GET stakingHost/balance': {
    tokens: 'Access',
    query: {
      ...account,
      module_tag: text,
      product_id: optional(anyText),
      product_ids: optional(text),
      with: optional('overall_profit'),
      coin: optional(text),
    },
    // The format of overall_profit is assumed.
    response: listOf({
      product_id: text,
      coin: text,
      amount: coinAmount,
      overall_profit: assumed(optional(signed(coinAmount))),
      profit_24h: assumed(optional(signed(coinAmount))),
      ...anyFields,
    }),
  },
  // from and to are in milliseconds.
  'GET stakingHost/profit_sum': {
    tokens: 'Access',
    query: {
      coin: text,
      op_type: 'issue_profit',
      product_id: anyText,
      from: anyText,
      to: anyText,
      module_tag: text,
    },
    response: {
      product_id: optional(anyText),
      coin: optional(anyText),
      amount: optional(coinAmount),
      ...anyFields,
    },
  },
  'GET stakingHost/profit_history': {
    tokens: 'Access',
    query: {
      product_id: integer,
      op_type: anyText,
      page_no: integer,
      page_size: integer,
      module_tag: text,
      from: anyText,
      to: anyText,
    },
    response: recordPage,
  },
  'GET stakingHost/profit_history_by_day': {
    tokens: 'Access',
    query: {
      product_id: integer,
      timezone: anyText,
      timestamp_cursor: cursor,
      days_back: integer,
      module_tag: text,
    },
    response: listOf({
      timestamp: assumed(timestamp),
      amount: assumed(coinAmount),
      records: assumed(listOf({ ...record, ...anyFields })),
      ...anyFields,
    }),
  },
  'GET stakingHost/transactions': {
    tokens: 'Access',
    query: {
      ...account,
      product_id: integer,
      op_type: anyText,
      page_no: integer,
      page_size: integer,
      module_tag: text,
      simplify: true,
    },
    response: recordPage,
  },
  'GET stakingHost/profit_unclaimed': {
    tokens: 'Access',
    query: { coin: text, product_id: anyText, module_tag: text },
    response: unclaimedProfit,
  },
  'GET stakingHostV2/profit_unclaimed': {
    tokens: 'Access',
    query: { coin: text, product_ids: text, module_tag: text },
    response: listOf(unclaimedProfit),
  },
  'GET stakingHost/info/lending_apr': {
    tokens: 'Access',
    query: { module_tag: text, product_id: text, period: text },
  },
  'GET stakingHost/invest_portfolio_rebalancing': {
    tokens: 'Access',
    query: { product_id: text, timestamp: optional(timestamp), latest: optional(true), module_tag: text },
    response: {
      timestamp: assumed(timestamp),
      records: assumed(
        listOf({
          ...allAssumed({
            product_id: text,
            product_name: text,
            weight_before: optional(fraction),
            weight_after: optional(fraction),
            latest_funding_rate: optional(signed(percent)),
          }),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  // repeat renews a stake automatically. Batch requests don't support it.
  'POST stakingHost/stake_batch': {
    tokens: 'Access',
    query: { module_tag: text },
    body: {
      unique_id: clientId,
      orders: listOf({ coin: text, product_id: text, amount: coinAmount, unique_id: text, repeat: false }),
    },
  },
  'POST stakingHost/unstake_batch': {
    tokens: 'Access',
    query: { module_tag: text },
    body: { unique_id: clientId, unstake_requests: listOf({ product_id: text, amount: coinAmount }) },
  },
  'POST stakingHost/stake/{id}': { tokens: 'Access', query: { module_tag: text }, body: anyFields },
  'POST stakingHost/claim_profits': {
    tokens: 'Access',
    body: { ...account, coin: text, amount: coinAmount, product_id: text, unique_id: clientId },
  },
  'GET stakingHost/bonus_coupon/list': {
    tokens: 'Access',
    query: {
      module_tag: text,
      product_id: anyText,
      page_size: integer,
      page_no: integer,
      business_state: anyText,
      business_states: anyText,
      supported_product_ids: anyText,
      scenario: anyText,
      field: anyText,
      order: text,
    },
    response: {
      pagination: { cur_page: integer, total_rows: integer, ...anyFields },
      records: listOf(coupon),
      ...anyFields,
    },
  },
  'GET stakingHost/bonus_coupon/detail': {
    tokens: 'Access',
    query: { module_tag: text, txid: text },
    response: coupon,
  },
  'POST stakingHost/bonus_coupon/use': {
    tokens: 'Access',
    query: { module_tag: text },
    body: listOf({ unique_id: clientId, txid: text, target_product_id: text }),
    response: listOf(coupon),
  },
  'GET stakingHost/activity/activity_info': {
    tokens: ['Access', 'None'],
    query: { module_tag: text, activity_key: text },
    response: listOf({ begin_at: timestampMs, end_at: timestampMs, ...anyFields }),
  },
  'POST stakingHost/activity/create_bonus_order': {
    tokens: 'Access',
    query: { module_tag: text },
    body: { product_id: text, coin: text, amount: coinAmount, unique_id: clientId, source_channel: text },
  },

  'GET stakingHost/product_detail': { isPathAssumed: true, query: anyFields, response: product },
  'GET stakingHost/product_composition': {
    isPathAssumed: true,
    query: anyFields,
    response: {
      records: listOf({
        ...allAssumed({ product_id: text, weight: fraction, latest_funding_rate: signed(percent) }),
        ...anyFields,
      }),
      ...anyFields,
    },
  },
  'GET stakingHost/aum_rate_config': {
    isPathAssumed: true,
    query: anyFields,
    response: {
      old_aum_rate: optional(numeric),
      bonus_order_invest_min: optional(coinAmount),
      product_card_apr_display_mode: optional(text),
      vip_level_benefits: optional(text),
      vip_questionnaire_link: optional(text),
      ...anyFields,
    },
  },
  'GET stakingHost/history_rates': {
    isPathAssumed: true,
    query: anyFields,
    response: {
      records: listOf({ time: assumed(timestamp), rate: assumed(signed(ratio)), ...anyFields }),
      ...anyFields,
    },
  },
  // The lower of both quotas applies.
  'GET stakingHost/user_quota': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { module_tag: text },
    response: {
      products: listOf({
        product_id: text,
        user_quota_available: coinAmount,
        product_quota_available: coinAmount,
        ...anyFields,
      }),
      ...anyFields,
    },
  },
  'GET stakingHost/{next_profit_time|user_customization}': unchecked,
  'POST stakingHost/stake': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { module_tag: optional(text) },
    body: { coin: text, product_id: text, amount: coinAmount, unique_id: clientId, repeat: boolean },
  },
  // unstake_id is the txid of a stake, to redeem only that one.
  'POST stakingHost/unstake': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { module_tag: optional(text) },
    body: {
      coin: text,
      product_id: text,
      amount: coinAmount,
      unique_id: clientId,
      unstake_id: optional(text),
    },
  },
  'POST stakingHost/{claim_all_profits|claim_all_profits_batch}': unchecked,

  'GET FM_HOST/deposit/coins/': {
    tokens: 'AccessAndSpot',
    query: { coin: optional(text) },
    response: { coins: optional(listOf(terms)), ...anyFields },
  },
  'POST FM_HOST/deposit/{invest|redeem|collect}/': {
    tokens: 'AccessAndSpot',
    body: anyFields,
    response: { client_deposit_id: text, ...anyFields },
  },
  // Only SUCCESS and FAILED are final.
  'GET FM_HOST/deposit/invest/': {
    tokens: 'AccessAndSpot',
    query: { client_deposit_id: text },
    response: { ...deposit, reason: optional(anyText), ...anyFields },
  },
  'GET FM_HOST/deposit/redeem/': {
    tokens: 'AccessAndSpot',
    query: { client_deposit_id: text },
    response: { ...deposit, ...anyFields },
  },
  'GET FM_HOST/deposit/records/': {
    tokens: 'AccessAndSpot',
    query: { coin: optional(text), ...anyFields },
    response: { records: optional(listOf({ ...deposit, ...anyFields })), ...anyFields },
  },
  'GET FM_HOST/deposit/positions/': {
    tokens: 'AccessAndSpot',
    query: {},
    response: { positions: optional(listOf(anyFields)), ...anyFields },
  },
  'GET FM_HOST/deposit/interests/': {
    tokens: 'AccessAndSpot',
    query: { coin: optional(text), ...anyFields },
    response: { interests: optional(listOf(anyFields)), ...anyFields },
  },
  'GET FM_HOST/deposit/accrue/': {
    tokens: 'AccessAndSpot',
    query: {},
    response: { accrues: optional(listOf(anyFields)), ...anyFields },
  },

  'GET FM_HOST/lottery/{coins|deribit_application}/': { tokens: 'AccessAndSpot', query: apiKeyFields },
  'GET FM_HOST/lottery/{products|product}/': { tokens: 'AccessAndSpot', query: anyFields },
  'GET FM_HOST/lottery/product/prizeratio/': {
    tokens: 'AccessAndSpot',
    query: { base: text, best_ask_price: price, price: price, quantity: numeric, ...apiKeyFields },
    response: { prize_ratio: optional(numeric), ...anyFields },
  },
  'POST FM_HOST/lottery/invest/': { tokens: 'AccessAndSpot', body: anyFields },
  'GET FM_HOST/lottery/invest/': { tokens: 'AccessAndSpot', query: { order_id: id, ...apiKeyFields } },
  'GET FM_HOST/lottery/invest/{records|paids}/': { tokens: 'AccessAndSpot', query: page },
  'POST FM_HOST/lottery/invest/{collect|close}/': {
    tokens: 'AccessAndSpot',
    body: { order_id: id, ...apiKeyFields, ...clientIdField },
  },

  'GET FM_HOST/structured_lend/application/': {
    tokens: 'AccessAndSpot',
    query: apiKeyFields,
    response: { status: oneOf('ACCEPTED', 'REJECTED'), ...anyFields },
  },
  'GET FM_HOST/structured_lend/coins/': {
    tokens: 'AccessAndSpot',
    query: apiKeyFields,
    response: { coins: optional(textList), ...anyFields },
  },
  'GET FM_HOST/structured_lend/products/': {
    tokens: 'AccessAndSpot',
    query: { base: text, ...apiKeyFields },
    response: {
      products: optional(listOf(loanProduct)),
      mode_rules: optional(
        listOf({
          ...allAssumed({ mode: text, loan_ratio: fraction, closeout_ratio: fraction }),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  'GET FM_HOST/structured_lend/product/': {
    tokens: 'AccessAndSpot',
    query: { product_id: text, ...anyFields },
    response: loanProduct,
  },
  'GET FM_HOST/structured_lend/invest/seq_number/': {
    tokens: 'AccessAndSpot',
    query: apiKeyFields,
    response: { seq_number: assumed(id), ...anyFields },
  },
  'POST FM_HOST/structured_lend/invest/': {
    isPathAssumed: true,
    tokens: 'AccessAndSpot',
    body: {
      product_id: text,
      amount: coinAmount,
      mode: text,
      auto_repay: boolean,
      seq_number: id,
      ...apiKeyFields,
      ...anyFields,
    },
  },
  'GET FM_HOST/structured_lend/invest/': {
    tokens: 'AccessAndSpot',
    query: { order_id: text, ...apiKeyFields },
    response: loan,
  },
  'GET FM_HOST/structured_lend/invest/{records|paids}/': {
    tokens: 'AccessAndSpot',
    query: page,
    response: { records: assumed(listOf(loan)), next_token: assumed(optional(cursor)), ...anyFields },
  },
  // Unlike the other paths of FM_HOST, this one has no slash at its end.
  'POST FM_HOST/structured_lend/invest/close': {
    tokens: 'AccessAndSpot',
    body: { order_id: text, ...apiKeyFields, ...clientIdField },
  },
  'POST FM_HOST/structured_lend/invest/{collect|manual_repay}/': {
    tokens: 'AccessAndSpot',
    body: { order_id: text, ...apiKeyFields, ...clientIdField },
  },

  'GET FMHostV2/fixed_deposit/products/': { tokens: 'AccessAndSpot', query: apiKeyFields },
  'GET FMHostV2/fixed_deposit/product/': { tokens: 'AccessAndSpot', query: anyFields },
  'GET FMHostV2/fixed_deposit/product/{summary|daily_interests|events}/': {
    tokens: 'AccessAndSpot',
    query: anyFields,
  },
  'POST FMHostV2/fixed_deposit/invest/': { tokens: 'AccessAndSpot', body: anyFields },
  'GET FMHostV2/fixed_deposit/invest/records/': { tokens: 'AccessAndSpot', query: anyFields },
  'POST FMHostV2/fixed_deposit/invest/modify/': {
    tokens: 'AccessAndSpot',
    body: { invest_id: id, auto_reinvest: boolean, ...apiKeyFields, ...clientIdField },
  },
  'POST FMHostV2/fixed_deposit/invest/redeem/': {
    tokens: 'AccessAndSpot',
    body: { invest_id: id, ...apiKeyFields, ...clientIdField },
  },

  'GET FMHost/statistic/property/': {
    tokens: 'AccessAndSpot',
    query: apiKeyFields,
    response: {
      arbitrage_orders: listOf({
        ...allAssumed({
          hm_order_id: optional(text),
          hm_order_type: optional(text),
          base: optional(text),
          quote: optional(text),
        }),
        investment: optional(usdt),
        cur_profit_list: optional(listOf(profits)),
        all_profit_list: optional(listOf(profits)),
        pure_profit_list: optional(listOf(profits)),
        ...anyFields,
      }),
      lending_coins: listOf({
        coin: text,
        total: coinAmount,
        cur_interest: coinAmount,
        accrue: optional({ coin: text, amount: coinAmount, ...anyFields }),
        ...anyFields,
      }),
      structured_balance: listOf({ coin: text, free: coinAmount, frozen: coinAmount, ...anyFields }),
      ...anyFields,
    },
  },
  // interval is a number of days like 7day.
  'GET FMHost/arbitrage/profit_line/': {
    tokens: 'AccessAndSpot',
    query: { interval: text, hm_order_type: text, ...apiKeyFields },
    response: {
      list: optional(listOf({ coin: text, timestamp: timestamp, amount: signed(coinAmount), ...anyFields })),
      ...anyFields,
    },
  },
  'GET FMHost/arbitrage/wallet/': {
    tokens: 'AccessAndSpot',
    query: { hm_order_type: text, ...apiKeyFields },
    response: {
      invest_list: optional(listOf({ swap_base: text, investment: usdt, ...anyFields })),
      day_profit_list: optional(listOf(profits)),
      ...anyFields,
    },
  },
  // list is an object with a list for each coin.
  'GET FMHost/dual/profit_line/': {
    tokens: 'AccessAndSpot',
    query: { interval: text, ...apiKeyFields },
    response: { list: optional(anyFields), ...anyFields },
  },
  'GET FMHost/dual/wallet/': {
    tokens: 'AccessAndSpot',
    query: apiKeyFields,
    response: {
      all_profit_list: optional(listOf({ coin: text, amounts: assumed(signed(coinAmount)), ...anyFields })),
      ...anyFields,
    },
  },
};

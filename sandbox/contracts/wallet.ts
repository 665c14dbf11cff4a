// Requests and responses of the real wallet services.
// No real server has confirmed yet what is "assumed".

import { baseAmount, coinAmount, quoteAmount, signed, usdt } from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyText,
  boolean,
  clientId,
  cursor,
  id,
  id32,
  integer,
  looseBoolean,
  number,
  numeric,
  opaque,
  text,
  textList,
  timestamp,
  timestampMs,
} from './values';

// A missing precision is unknown, not 0.
const coinRow = {
  name: text,
  code: text,
  display_name: optional(anyText),
  full_name: optional(anyText),
  protocol: text,
  fee: coinAmount,
  limits: optional(anyFields),
  precision: optional(numeric),
  tx_type: anyText,
  no_reserve: optional(looseBoolean),
  maintain: optional(looseBoolean),
  trade_confirmation: integer,
  has_tag: optional(looseBoolean),
  deposit: boolean,
  withdraw: looseBoolean,
  contract_address: optional(anyText),
  tplusn_days: assumed(optional(integer)),
  wallet_type: id,
};
/** A payment by the exchange, such as a prize. */
const payment = {
  request_id: id,
  move_tag: id,
  move_status: id,
  sub_account_id: id,
  time: timestamp,
  direction: text,
  coin: text,
  amount: optional(coinAmount),
};
/** A deposit or withdrawal. The app shows the server's reason instead of its own text, if there is one. */
const movement = {
  id: id,
  txid: optional(anyText),
  currency: text,
  timestamp: timestamp,
  type: text,
  amount: coinAmount,
  fee: optional({ cost: coinAmount, ...anyFields }),
  address: optional(anyText),
  tag: optional(anyText),
  status: text,
  internal: optional(looseBoolean),
  confirmations: optional(numeric),
  reason: optional(anyText),
  client_order_id: assumed(optional(clientId)),
  ...anyFields,
};
/**
 * One record of `frozen/list`, which spreads it together with `anyFields`. The detail,
 * questionnaire and submit requests take an id of the same type: non-empty text or a safe integer.
 * That range also fits the `numericIds` change, which replaces a text such as "ab1" by 9e15 plus
 * its index, still below the limit of about 9.007e15. state has to be a number, so "1" is a fault
 * here, whereas status in `movement` is text. Both reason fields are optional, so the `missing`
 * change drops them even when they have a value. A reason that is sent can also be empty.
 */
const frozen = {
  id: id,
  coin: text,
  amount: coinAmount,
  state: number,
  reason_type: optional(number),
  reason: optional(anyText),
};

// Balances by type. snar_low is the group of meme coins. If has_more is true, the list is the first page.
const coinBalance = {
  coin: text,
  assets: signed(coinAmount),
  debts: signed(coinAmount),
  unrealized_pnl: optional(signed(coinAmount)),
  free: signed(coinAmount),
  frozen: coinAmount,
  frozen_by_order: coinAmount,
  frozen_by_moveout: coinAmount,
  frozen_by_coinout: coinAmount,
  ...anyFields,
};
/**
 * Spread into both shapes of `group`, so a change here affects both. next_page_token can be text,
 * an integer or null, but page_token in the query of `balances_full/detail` is `text`, so an empty
 * token can't be used to request another page. As the token is assumed, `noAssumedFields` removes
 * it whatever its value. `missing` removes it only if it is falsy: "" goes, "20" stays, because
 * the app couldn't load the next page without it. has_more has to be a real boolean; 0, 1 and
 * "true" are faults. total_in_usdt is signed, like the assets and debts of a `coinBalance`.
 */
const groupFields = {
  title: anyText,
  has_more: boolean,
  next_page_token: assumed(optional(cursor)),
  count: integer,
  total_in_usdt: signed(usdt),
};
/**
 * The type decides which shape applies: spot and snar_low list coins with the fields of
 * `coinBalance`, the others list entries of which only the two hm_order fields are declared. Those
 * two are assumed and optional, so an entry without them is valid. A new type has to be added to
 * the branch that fits its list, as a group whose type is in neither branch matches no shape. The
 * same definition describes the items of detail in `balances_full` and the whole response of
 * `balances_full/detail`, so the first page and later pages of a group are held to the same rules.
 */
const group = oneOf(
  {
    type: oneOf('spot', 'snar_low'),
    ...groupFields,
    timestamp: optional(timestamp),
    list: listOf(coinBalance),
    ...anyFields,
  },
  {
    type: oneOf(
      'copy_trade',
      'trading_bot',
      'staking',
      'lending',
      'shark_fin',
      'position',
      'futures_lite',
      'arbitrage',
      'bonus_funds',
      'velkor_card',
      'spot_lite',
      'master_card',
    ),
    list: listOf({
      hm_order_id: assumed(optional(id)),
      hm_order_type: assumed(optional(text)),
      ...anyFields,
    }),
    ...groupFields,
    ...anyFields,
  },
);

/**
 * Shared by `coin/journal` and its `change_list`, so both page in the same way. The request for
 * the first page can leave out page_token, but can't send it empty, because `text` rejects "". The
 * token of a response may be empty, so it has to be tested before it is sent back: "abc" requests
 * the next page, "" means that there is none. An empty token in the query is a fault, which the
 * `preValidation` hook answers with status 400 where `hasContracts` holds. Filters need no
 * declaration here, as `anyFields` covers them.
 */
const journalQuery = { limit: optional(integer), page_token: optional(text), ...anyFields };
/**
 * The response that belongs to `journalQuery`. Both declared fields are optional, so even {} is a
 * valid page, and a reader has to treat a missing list as an empty one. The `missing` change
 * produces this case: it removes the list only if its length is 0, and page_token only if it is
 * empty, so records and the way to further pages are kept. page_token is text here, not a
 * `cursor`, so a number such as 20 is a fault. In a response with an envelope, `dataOf` unwraps
 * data first, so this describes the inner object.
 */
const journalPage = { list: optional(listOf(anyFields)), page_token: optional(anyText), ...anyFields };

/**
 * The part that both bodies of `POST walletApiHost/withdraw/` share; the recipient, either address
 * and tag or uid, is added there. google_code and note are `anyText` but not optional: a
 * withdrawal without a note has to send note as "", and leaving the field out is a fault.
 * client_order_id works the other way round: it can be missing, but not empty. txn_id has the name
 * and type of the one in the response of `generate_mfa_params`. A request without any body is
 * checked as {}, so it fails on the required fields instead of passing unnoticed.
 */
const withdrawal = {
  txn_id: text,
  bzdata: text,
  exchange: text,
  code: text,
  amount: coinAmount,
  google_code: anyText,
  note: anyText,
  client_order_id: optional(clientId),
  ...anyFields,
};

/**
 * Keys have the form that `addressOf` builds: a request for /walletApiHost/quota_rules/?site=x
 * becomes "GET walletApiHost/quota_rules/". The query is cut off but a final slash is kept, so the
 * slash in a key has to match what the app sends. Tokens are compared as whole names with the
 * result of `proofOf`; a list accepts either name, as for `api_key`, where the access token may
 * come without "Bearer". Unchecked entries are needed too: without one, the address is reported as
 * having no entry, and the request is answered with 404 where `hasContracts` holds.
 */
export const wallet: Contracts = {
  // bzdata is device data for risk checks. Requests with it also have a device signature (X-Signature).
  'POST walletApiHost/generate_mfa_params/': {
    tokens: 'Access',
    query: { ts: timestampMs },
    body: {
      usage: text,
      biz_params: anyFields,
      biometric_key: optional(anyText),
      device_info: optional(anyFields),
      ext: oneOf('', 'other'),
      bzdata: text,
    },
    response: {
      txn_id: text,
      verify_items: optional(
        listOf({ step: integer, items: listOf({ verify_type: text, ...anyFields }), ...anyFields }),
      ),
      type: optional(opaque),
      ...anyFields,
    },
  },
  // To an address, or to another user of the exchange (uid).
  'POST walletApiHost/withdraw/': {
    tokens: 'AccessAndSpot',
    query: { ts: timestampMs },
    body: oneOf({ address: text, tag: anyText, ...withdrawal }, { uid: text, ...withdrawal }),
  },
  'DELETE walletApiHost/withdraw/{id}/': { tokens: 'Spot', query: {} },
  'GET walletApiHost/quota_rules/': {
    tokens: 'Access',
    query: { site: text, version: optional(integer), direction: optional(text) },
  },
  'GET walletApiHost/used_quota/': { tokens: 'Access', query: {} },
  'POST walletApiHost/modify_user_whitelist_status/': {
    tokens: 'Access',
    body: { modify_status: boolean, bzdata: text, ...anyFields },
  },
  'POST walletApiHost/{add_address|modify_address_status}/': {
    tokens: 'Access',
    body: { bzdata: text, ...anyFields },
  },
  'POST walletApiHost/{get_coins|get_coins_v2}': {
    tokens: 'None',
    body: { exchange: text },
    response: listOf({ ...coinRow, ...anyFields }),
  },
  // The case of currency can differ from code: usdt for USDT.
  'GET walletApiHost/deposit_address/': {
    tokens: 'Spot',
    query: { code: text, exchange: text },
    response: {
      address: text,
      currency: text,
      tag: optional(anyText),
      is_new: assumed(optional(boolean)),
      ...anyFields,
    },
  },
  // Without the deposits that are still held back. The rest can be traded.
  'GET walletApiHost/withdrawable/': {
    isPathAssumed: true,
    tokens: 'Spot',
    query: { coin: text, exchange: text },
    response: { amount: coinAmount },
  },
  'GET walletApiHost/transactions/': {
    tokens: 'Spot',
    query: {
      exchange: text,
      code: anyText,
      tx_type: oneOf('DEPOSIT', 'WITHDRAW'),
      start_time: integer,
      end_time: optional(timestamp),
      version: 'v2',
    },
    response: { transactions: assumed(listOf(movement)) },
  },
  'GET walletApiHost/move_records/': {
    tokens: 'Spot',
    query: { coin: anyText, exchange: text },
    response: listOf({ ...payment, ...anyFields }),
  },
  // end_time is the timestamp of the last record on the previous page.
  'GET walletApiHost/transfer_records/': {
    tokens: 'AccessAndSpot',
    query: { limit: integer, end_time: optional(timestamp), ...anyFields },
    response: {
      records: optional(
        listOf({
          status: oneOf('COMPLETED', 'PROCESSING', 'FAILED'),
          timestamp: timestamp,
          ...allAssumed({
            transfer_id: optional(id),
            direction: oneOf('bot-trader', 'trader-bot'),
            coin: text,
            amount: coinAmount,
          }),
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  'GET walletApiHost/fbo/alchemypay/exchange-rate/': {
    tokens: 'Spot',
    query: {},
    response: { exchange_rate: numeric, ...anyFields },
  },
  'POST walletApiHost/fbo/alchemypay/banks/': { tokens: 'Spot', body: {} },
  'GET walletApiHost/fbo/alchemypay/deposits/': {
    tokens: 'Spot',
    query: {},
    response: { records: optional(listOf(anyFields)), ...anyFields },
  },
  'POST walletApiHost/fbo/alchemypay/deposits/': {
    tokens: 'Spot',
    body: { fiat_amount: coinAmount, fiat_coin: text, force: boolean, client_order_id: optional(clientId) },
  },
  // Only the paths of alchemypay are certain. Those of other providers are assumed to be similar.
  'GET walletApiHost/fbo/{id}/{exchange-rate|deposits}/': unchecked,
  'POST walletApiHost/fbo/{id}/{banks|deposits}/': unchecked,
  'POST walletApiHost/{generate_passkey_mfa_params|get_captcha_data|verify_captcha|verify_mfa_step}/':
    unchecked,
  'GET walletApiHost/{remain_quotas|address_book|user_deposit_address}/': unchecked,
  'POST walletApiHost/delete_address/': unchecked,
  'GET walletApiHost/travel_rule/{state|threshold|name|exchanges}/': unchecked,
  'POST walletApiHost/travel_rule/{name|check}/': unchecked,

  'GET balanceApiHost/balances_full/': { tokens: 'FullToken', query: {} },
  'POST balanceApiHost/transfer/': {
    tokens: 'Access',
    body: {
      amount: coinAmount,
      client_transfer_id: id32,
      coin: text,
      direction: oneOf('bot-trader', 'trader-bot'),
    },
  },
  'GET balanceApiHost/transfer/record/': {
    tokens: 'Access',
    query: { market: text, apiKey: text, type_group: oneOf('deposit', 'kol_subscribe', 'trial_fund') },
    response: { list: optional(listOf(anyFields)), ...anyFields },
  },
  'GET balanceApiHost/trial_fund/': {
    tokens: 'AccessAndSpot',
    query: {},
    response: {
      strategies: optional(
        listOf({
          coin: text,
          init_balance: coinAmount,
          used: coinAmount,
          balance: { strategy_id: text },
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  'GET balanceApiHost/application/': {
    tokens: 'Access',
    query: { module_tag: text },
    response: { status: text, ...anyFields },
  },
  'GET balanceApiHost/export_transaction/record/': { tokens: 'Access', query: {} },
  'POST balanceApiHost/export_transaction/apply/': {
    tokens: 'Access',
    query: { client_order_id: optional(clientId) },
    body: anyFields,
  },
  'GET balanceApiHost/balances_stat/': unchecked,

  // circuit_breaker_tag lists accounts that are missing in the response. change_24h_in_usd and change_24h_in_btc in prices are
  // fractions: 0.05 means 5%.
  'GET balanceApiHostV2/balances_full': {
    tokens: 'FullToken',
    query: allAssumed({ app_lang: optional(text), merge_order_group: optional(boolean) }),
    response: {
      total_in_usdt: signed(usdt),
      total_in_btc: signed(coinAmount),
      circuit_breaker_tag: optional(textList),
      prices: anyFields,
      bot_account: { total_in_usdt: signed(usdt), detail: listOf(group), ...anyFields },
      trader_account: optional(anyFields),
      extract_balances: optional(listOf(anyFields)),
      ...anyFields,
    },
  },
  // One page of a group. The first page has the token "0".
  'GET balanceApiHostV2/balances_full/detail': {
    isPathAssumed: true,
    tokens: 'FullToken',
    query: { app_lang: text, type: text, page_token: text, merge_order_group: optional(boolean) },
    response: group,
  },
  'GET balanceApiHostV2/balances_full/{coins|history}': unchecked,
  'GET balanceApiHostV2/coin/journal': {
    tokens: 'AccessAndSpot',
    query: journalQuery,
    response: journalPage,
  },
  'GET balanceApiHostV2/coin/journal/change_list': {
    tokens: 'AccessAndSpot',
    query: journalQuery,
    response: journalPage,
  },
  'GET balanceApiHostV2/coin/journal/change_status': {
    tokens: 'AccessAndSpot',
    query: { coin: text },
    response: { status: optional(oneOf('', 'init', 'prepare', 'success', 'failed')), ...anyFields },
  },
  'POST balanceApiHostV2/coin/journal/change': { tokens: 'AccessAndSpot', body: anyFields },
  'GET balanceApiHostV2/coin/journal/{overview|overviews}': unchecked,
  // Conversions, which are orders of the spot market.
  'GET balanceApiHostV2/convert/records': {
    isPathAssumed: true,
    query: { limit: optional(integer), page_token: optional(anyText) },
    response: {
      list: optional(
        listOf({
          base_coin: text,
          quote_coin: text,
          side: oneOf('buy', 'sell'),
          base_amount: baseAmount,
          quote_amount: quoteAmount,
          ...anyFields,
        }),
      ),
      ...anyFields,
    },
  },
  'GET balanceApiHostV2/convert/small_balances': unchecked,
  'POST balanceApiHostV2/convert/small_balances': unchecked,
  'GET balanceApiHostV2/frozen/list': {
    tokens: 'FullToken',
    query: anyFields,
    response: { records: listOf({ ...frozen, ...anyFields }), ...anyFields },
  },
  'GET balanceApiHostV2/frozen/{detail|questionnaire}': { tokens: 'FullToken', query: { id: id } },
  'POST balanceApiHostV2/frozen/questionnaire/submit': {
    tokens: 'FullToken',
    body: { id: id, answers: anyFields, client_order_id: optional(clientId) },
  },
  'GET balanceApiHostV2/bot_customizations': {
    tokens: 'Access',
    query: { hm_order_type: text, ...anyFields },
    response: { bot_config_future_grid: optional(anyFields), ...anyFields },
  },
  'POST balanceApiHostV2/bot_customizations': unchecked,

  'GET fiatUnionHost/market/channels/bank': { tokens: 'None', query: {}, response: listOf(anyFields) },
  'GET fiatUnionHost/market/channels/maintenance': unchecked,
  'GET fiatUnionHost/{bank/information|ach/application}': unchecked,
  'POST fiatUnionHost/{bank/information|ach/application}': unchecked,
  'GET fiatUnionHost/card/{fiats|price|config|limits|fee|address|list|orders}': unchecked,
  'GET fiatUnionHost/card/orders/{id}': unchecked,
  'POST fiatUnionHost/card/{address|order_check|bind|delete|orders}': unchecked,
  // Pages of the bank and the card provider, which the sandbox provides itself.
  'GET fiatUnionHost/{card/page|bank}': unchecked,
  'POST fiatUnionHost/{card/page|bank}': unchecked,
  'POST manageApiHost/api_key/': {
    tokens: ['Access', 'Access without Bearer'],
    body: { market: 'bot' },
    response: { exchange: optional(anyText), key_id: optional(id), ...anyFields },
  },
};

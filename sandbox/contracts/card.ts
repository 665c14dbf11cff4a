// Requests and responses of the real card issuers.
// No real server has confirmed yet what is "assumed".
// In POST requests, txn_id is the id of the user's verification.

import { asNumber, coinAmount, fraction, signed, usdt } from './amounts';
import { type Contracts, unchecked } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyText,
  boolean,
  clientId,
  cursor,
  date,
  decimalText,
  integer,
  number,
  text,
  textList,
  timestampMs,
} from './values';

const clientIdField = { client_order_id: clientId };
// The last page has no page_cursor, or 0.
const page = { limit: optional(integer), page_cursor: optional(text) };
const nextPage = { page_cursor: optional(cursor) };

// card_number only has the last four digits. FROZEN cards were frozen by the user, BLOCKED ones by the issuer. A family card
// belongs to the user who ordered it, and is used by share_user_id.
const issuedCard = {
  card_id: text,
  card_type: assumed(oneOf('NORMAL', 'VIP', 'FAMILY', 'CORPORATE', 'CO_BRANDED_GMGN', 'MASTER')),
  status: assumed(oneOf('PENDING', 'ACTIVE', 'FROZEN', 'BLOCKED', 'CANCELLED')),
  card_info: { card_number: text, holder_name: optional(anyText) },
  ...allAssumed({
    is_owner: boolean,
    share_user_id: optional(anyText),
    share_card_tips: optional(anyText),
    create_at: timestampMs,
    client_order_id: optional(anyText),
  }),
};

// Lists of country codes. balance_limit is the total balance in USDT that an application requires.
const rules = {
  white_country_list: textList,
  balance_rules: optional(
    listOf({ all_country: optional(boolean), country: optional(textList), balance_limit: number }),
  ),
};

const address = { region: text, city: text, street: text, house_number: text, post_code: text };
const cardholder = {
  cardholder_first_name: text,
  cardholder_surname: text,
  contact_number: text,
  email: text,
};
const application = { ...cardholder, birth_date: text, ...address, ...clientIdField };

const transferSource = { product_id: text, product_name: anyText };
// Both amounts are whole numbers, as text.
const autoTransfer = {
  coin: text,
  enabled: boolean,
  trigger_amount: coinAmount,
  transfer_amount: coinAmount,
  transfer_source_list: listOf(transferSource),
};
const transfer = {
  id: text,
  ...allAssumed({
    card_id: text,
    direction: oneOf('IN', 'OUT'),
    coin: text,
    amount: coinAmount,
    product_id: text,
    product_name: anyText,
    is_auto: boolean,
    status: oneOf('PENDING', 'SUCCESS', 'FAIL'),
    create_at: timestampMs,
    client_order_id: optional(anyText),
  }),
};

const spendingLimit = {
  amount_limit: optional(asNumber(coinAmount)),
  max_amount_limit: optional(asNumber(coinAmount)),
  used_amount_limit: optional(asNumber(coinAmount)),
};

// Amounts are unsigned; the payment's type gives the sign. Amounts that don't apply are missing. coin is only set if it isn't
// USDT.
const payment = {
  card_id: assumed(text),
  card_number: assumed(text),
  amount: coinAmount,
  coin: optional(text),
  fee_amount: optional(coinAmount),
  cross_fee_amount: optional(coinAmount),
  atm_withdraw_fee_amount: optional(coinAmount),
  account_markup_amount: optional(coinAmount),
  account_currency: optional(text),
  origin_amount: optional(coinAmount),
  origin_currency: optional(text),
  reimb_voucher_remark: assumed(optional(anyText)),
  reimb_voucher_file: assumed(optional(listOf(allAssumed({ file_key: text, file_name: text })))),
};
const rejectionReasons = {
  reason_map: optional({ en: optional(text), ...anyFields }),
  restricted_country_reason: optional(anyText),
};
const visaKinds = oneOf('PAYMENT', 'ATM', 'REFUND', 'REVERSAL', 'FEE');
// RELEASED: reserved by the shop, and cancelled later.
const visaStates = oneOf('PENDING', 'SUCCESS', 'FAIL', 'RELEASED');
const visaPayment = {
  tx_id: assumed(text),
  tx_type: visaKinds,
  ...allAssumed({
    status: visaStates,
    related_tx_id: optional(anyText),
    merchant_name: anyText,
    create_at: timestampMs,
  }),
  ...payment,
  ...allAssumed(rejectionReasons),
};
// Here, txn_id is the id of the payment. txn_type: C is a payment, R a refund, A an adjustment, D a credit.
const masterPayment = {
  txn_id: assumed(text),
  txn_type: oneOf('C', 'R', 'A', 'D'),
  status: assumed(oneOf('PENDING', 'SUCCESS', 'FAIL')),
  related_txn_id: optional(anyText),
  merchant_name: anyText,
  create_at: timestampMs,
  total_amount: coinAmount,
  total_amount_coin: optional(text),
  rebate: optional(coinAmount),
  ...payment,
  ...rejectionReasons,
};
const paymentFilter = {
  card_id: optional(text),
  start_time: optional(timestampMs),
  end_time: optional(timestampMs),
  ...page,
};

// A missing status means PENDING.
const approval = {
  id: text,
  card_id: assumed(text),
  card_number: assumed(text),
  status: optional(oneOf('PENDING', 'PASS', 'REJECT', 'TIMEOUT')),
  ...allAssumed({
    merchant_name: anyText,
    amount: coinAmount,
    currency: text,
    cost: optional(coinAmount),
    create_at: timestampMs,
    expire_at: timestampMs,
  }),
};

const delivery = {
  card_id: text,
  logistics_status: oneOf('INIT', 'WAIT_RECEIVE', 'RECEIVED'),
  ...address,
  cardholder_name: assumed(anyText),
  contact_number: assumed(anyText),
};
// need_points is the price in credits, cur_exchange_times the number of the user's redemptions.
const benefit = { equity_id: text, need_points: optional(number), cur_exchange_times: optional(integer) };
const trip = {
  ...allAssumed({
    order_id: text,
    status: oneOf('PENDING', 'CONFIRMED', 'PAID', 'CANCELLED'),
    title: anyText,
    order_amount: coinAmount,
    order_currency: text,
    create_at: timestampMs,
    finish_at: optional(timestampMs),
    cashback_at: optional(timestampMs),
  }),
  cashback_amount: optional(signed(usdt)),
  extra_data: optional({ biz_category: text, sub_biz_category: optional(anyText) }),
};

// Paths with `card` are for Visa cards, those with `master_card` for Mastercards.
export const card: Contracts = {
  // Lists of country codes: the special ones need no address for a Mastercard, the banned ones get no Visa cards.
  'GET straitsXHost/card/config': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      visa_card_create_card_rules: rules,
      master_card_create_card_rules: rules,
      special_master_card_country: optional(textList),
      visa_ban_country: optional(textList),
    },
  },

  // Cards and applications
  'GET straitsXHost/{card|master_card}/list': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: { list: assumed(listOf(issuedCard)) },
  },
  // Cards that aren't shared. assets = free + frozen; frozen is reserved by merchants.
  'GET straitsXHost/{card|master_card}/balance': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      list: assumed(
        listOf({
          card_id: assumed(text),
          coin: text,
          free: coinAmount,
          assets: coinAmount,
          frozen: coinAmount,
          points: number,
          apr: assumed(fraction),
        }),
      ),
    },
  },
  'GET straitsXHost/share_card/balance': {
    tokens: 'Access',
    query: { share_card_type: oneOf('FAMILY', 'CORPORATE') },
    response: listOf({ card_id: text, balance: optional(coinAmount), ...anyFields }),
  },
  'POST straitsXHost/card/create': {
    isPathAssumed: true,
    tokens: 'Access',
    body: oneOf(
      { card_type: oneOf('NORMAL', 'VIP'), ...application },
      {
        card_type: 'FAMILY',
        ...application,
        share_user_id: text,
        share_card_tips: text,
        identify_uri: text,
        txn_id: text,
      },
      { card_type: 'CORPORATE', ...application, share_user_id: text },
      { card_type: 'CO_BRANDED_GMGN', ...application, txn_id: text },
    ),
    response: issuedCard,
  },
  // Some countries don't require the address.
  'POST straitsXHost/master_card/create': {
    isPathAssumed: true,
    tokens: 'Access',
    body: {
      ...cardholder,
      region: optional(text),
      city: optional(text),
      street: optional(text),
      house_number: optional(text),
      post_code: optional(text),
      ...clientIdField,
    },
    response: issuedCard,
  },

  // A POST request, as responses with card secrets must not be cached.
  'POST straitsXHost/{card|master_card}/detail': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { card_id: text, txn_id: text },
    response: allAssumed({
      card_id: text,
      card_number: text,
      cvv: text,
      expiry: text,
      holder_name: anyText,
      billing_address: anyText,
    }),
  },
  'POST straitsXHost/{card|master_card}/status': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { card_id: text, status: oneOf('ACTIVE', 'FROZEN'), txn_id: text },
    response: allAssumed(issuedCard),
  },
  // Despite its path, for cards of both issuers.
  'GET straitsXHost/card/spending_limit': {
    tokens: 'Access',
    query: { card_id: text },
    response: {
      TRANSACTION: optional(spendingLimit),
      DAY: optional(spendingLimit),
      MONTH: optional(spendingLimit),
    },
  },
  'POST straitsXHost/card/spending_limit': {
    tokens: 'Access',
    body: allAssumed({
      card_id: text,
      TRANSACTION: asNumber(coinAmount),
      DAY: asNumber(coinAmount),
      MONTH: asNumber(coinAmount),
    }),
  },

  // Transfers to and from cards. The product_id of the spot account is 0.
  'GET straitsXHost/{card|master_card}/transfer_sources': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      source_list: optional(listOf({ ...transferSource, coin: assumed(text), free: assumed(coinAmount) })),
    },
  },
  'POST straitsXHost/{card|master_card}/transfer': {
    isPathAssumed: true,
    tokens: 'Access',
    body: oneOf(
      {
        direction: 'IN',
        card_id: text,
        coin: text,
        amount: coinAmount,
        product_id: text,
        txn_id: text,
        ...clientIdField,
      },
      { direction: 'OUT', card_id: text, coin: text, amount: coinAmount, ...clientIdField },
    ),
    response: allAssumed(transfer),
  },
  'GET straitsXHost/{card|master_card}/transfer_history': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { card_id: optional(text), client_order_id: optional(text), ...page },
    response: { records: optional(listOf(transfer)), ...nextPage },
  },
  'GET straitsXHost/{card|master_card}/auto_transfer': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { card_id: text },
    response: autoTransfer,
  },
  'POST straitsXHost/{card|master_card}/auto_transfer': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { card_id: text, ...autoTransfer, txn_id: text },
    response: allAssumed(autoTransfer),
  },

  // Payments
  'GET straitsXHost/card/transactions': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { ...paymentFilter, tx_type: optional(visaKinds), status: optional(visaStates) },
    response: { records: assumed(listOf(visaPayment)), ...allAssumed(nextPage) },
  },
  'GET straitsXHost/card/transaction': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { tx_id: text },
    response: visaPayment,
  },
  'GET straitsXHost/master_card/transactions': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {
      ...paymentFilter,
      txn_type: optional(oneOf('C', 'R', 'A', 'D')),
      status: optional(oneOf('PENDING', 'SUCCESS', 'FAIL')),
    },
    response: { records: assumed(listOf(masterPayment)), ...allAssumed(nextPage) },
  },
  'GET straitsXHost/master_card/transaction': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { txn_id: text },
    response: masterPayment,
  },
  'POST straitsXHost/v1/transaction/reim_voucher/save': {
    tokens: 'Access',
    body: {
      tx_id: text,
      op_type: 'ALL_SAVE',
      reimb_voucher_remark: anyText,
      reimb_voucher_file: listOf({ file_key: text, file_name: text }),
    },
  },

  // Payments that need the user's approval
  'GET straitsXHost/{card|master_card}/verify/list': {
    tokens: 'Access',
    query: { card_id: text, ...page },
    response: { records: assumed(listOf(approval)), ...allAssumed(nextPage) },
  },
  'GET straitsXHost/{card|master_card}/verify/detail': {
    tokens: 'Access',
    query: { id: text },
    response: approval,
  },
  // Only the first decision counts. The response contains it.
  'POST straitsXHost/{card|master_card}/verify/commit': {
    tokens: 'Access',
    body: allAssumed({ id: text, status: oneOf('PASS', 'REJECT') }),
    response: allAssumed(approval),
  },
  'GET straitsXHost/{card|master_card}/verify/pending_count': {
    tokens: 'Access',
    query: { card_id: text },
    response: { count: assumed(integer) },
  },
  'GET straitsXHost/{card|master_card}/verify/batch_pending_count': {
    tokens: 'Access',
    query: {},
    response: { list: assumed(listOf(allAssumed({ card_id: text, count: integer }))) },
  },
  // The method is missing until the user chooses one.
  'GET straitsXHost/card/verify/query': {
    tokens: 'Access',
    query: { card_id: text },
    response: { method: assumed(optional(oneOf('OOB', 'SMS_OTP'))) },
  },
  'POST straitsXHost/card/verify/method': {
    tokens: 'Access',
    body: { card_id: text, method: oneOf('OOB', 'SMS_OTP'), txn_id: text },
  },
  // Rejected if the card already has a method.
  'POST straitsXHost/card/verify/method_no2fa': {
    tokens: 'Access',
    body: { card_id: text, method: oneOf('OOB', 'SMS_OTP') },
  },

  // Physical cards. The record can be missing if none was ordered.
  'GET straitsXHost/card/physical/list': {
    tokens: 'Access',
    query: { card_id: optional(text) },
    response: { records: listOf(delivery) },
  },
  'POST straitsXHost/card/physical/logistic_upsert': {
    tokens: 'Access',
    body: { card_id: text, ...address, cardholder_name: assumed(text), contact_number: assumed(text) },
    response: allAssumed(delivery),
  },
  'POST straitsXHost/card/physical/change_state': {
    tokens: 'Access',
    body: { card_id: text, action: oneOf('SUBMIT', 'RECEIVE') },
    response: allAssumed(delivery),
  },
  // url can be opened once, within minutes.
  'GET straitsXHost/card/physical/pin_iframe': {
    tokens: 'Access',
    query: { card_id: text, txn_id: text },
    response: { url: assumed(text) },
  },
  // The issuer's page, which the sandbox provides itself.
  'GET straitsXHost/card/pin_page': unchecked,
  'POST straitsXHost/card/pin_page': unchecked,
  'GET straitsXHost/card/physical/invite_info': {
    tokens: 'Access',
    query: {},
    response: allAssumed({
      invite_code: text,
      goal: integer,
      invited_count: integer,
      applied_count: integer,
      received_count: integer,
      list: listOf({ uid: text, status: oneOf('INVITED', 'APPLIED', 'RECEIVED'), create_at: timestampMs }),
    }),
  },

  // Apple Pay sends all fields except txn_id, other wallets send txn_id and fields of their own.
  'POST straitsXHost/card/pay_bind/generate_bind_data': {
    tokens: 'Access',
    body: {
      card_id: optional(anyText),
      pay_platform: optional(text),
      nonce: optional(text),
      nonce_signature: optional(text),
      apple_public_certificates: optional(textList),
      txn_id: optional(text),
      ...anyFields,
    },
    response: { encrypted_pass_data: text, activation_data: text, ephemeral_public_key: text, ...anyFields },
  },
  // The app doesn't send the next three.
  'POST straitsXHost/card/pay_bind/save': { tokens: 'Access', body: anyFields },
  'GET straitsXHost/card/pay_bind/query': { tokens: 'Access', query: anyFields },
  'POST straitsXHost/card/pay_bind/xx': { tokens: 'Access' },

  // Interest on card balances, by day (UTC). next_time is the next payment.
  'GET straitsXHost/{card|master_card}/profit': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { card_id: text },
    response: allAssumed({
      coin: text,
      total: coinAmount,
      yesterday: coinAmount,
      apr: fraction,
      next_time: timestampMs,
    }),
  },
  'GET straitsXHost/{card|master_card}/profit_history': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { card_id: text, ...page },
    response: {
      records: assumed(
        listOf(
          allAssumed({ date: date, coin: text, profit: coinAmount, balance: coinAmount, apr: fraction }),
        ),
      ),
      ...allAssumed(nextPage),
    },
  },
  // OUT is paid to the user, IN is taken back.
  'GET straitsXHost/master_card/rebates': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { txn_id: optional(text), ...page },
    response: {
      records: assumed(
        listOf({
          id: assumed(text),
          txn_id: assumed(text),
          side: oneOf('IN', 'OUT'),
          rebate: optional(coinAmount),
          coin: text,
          merchant_name: optional(anyText),
          create_at: timestampMs,
        }),
      ),
      ...allAssumed(nextPage),
    },
  },
  // Tasks that raise the interest rate of a VIP card from base_apr to apr. BLOCK: not available yet.
  'GET straitsXHost/user_task/list': {
    tokens: 'Access',
    query: { task_template: 'VIP_APR_TASK' },
    response: {
      task_list: listOf({
        task_id: assumed(text),
        state: oneOf('FINISHED', 'PROCESS', 'BLOCK'),
        ...allAssumed({
          title: anyText,
          content: anyText,
          base_apr: fraction,
          apr: fraction,
          current: decimalText,
          target: decimalText,
        }),
      }),
    },
  },

  // Benefits
  'GET straitsXHost/card/equity/list': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: { list: optional(listOf(benefit)) },
  },
  'POST straitsXHost/card/equity/redeem': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { equity_id: text, ...clientIdField },
    response: allAssumed(benefit),
  },
  'POST straitsXHost/card/equity/redeem_detail': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { equity_id: text },
    response: allAssumed({
      equity_id: text,
      redeem_code: text,
      expire_at: optional(timestampMs),
      url: optional(anyText),
    }),
  },
  'GET straitsXHost/card/trip/orders': {
    isPathAssumed: true,
    tokens: 'Access',
    query: page,
    response: { records: assumed(listOf(trip)), ...allAssumed(nextPage) },
  },
  'GET straitsXHost/card/trip/order': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { order_id: text },
    response: trip,
  },

  // Private files, which are encrypted before the upload. `key` is the file's key, encrypted with the public key of the request.
  'POST balanceApiHostV2/sensitive_file/pre_upload/': {
    tokens: 'FullToken',
    body: { public_key: text, content_type: text, content_length: integer, source_tag: optional(text) },
    response: allAssumed({ file_key: text, key: text, upload_url: text }),
  },
  'POST balanceApiHostV2/sensitive_file/url/': {
    isPathAssumed: true,
    tokens: 'FullToken',
    body: { file_key: text, public_key: text },
    response: { key: text, download_url: text },
  },
  // Upload and download URLs from the responses above. They work once, within minutes, without authentication.
  'PUT balanceApiHostV2/sensitive_file/content/{id}': unchecked,
  'GET balanceApiHostV2/sensitive_file/content/{id}': unchecked,
};

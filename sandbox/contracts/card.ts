// Describes requests and responses of the real card issuers.

import { assumedRow, type Rows } from './row';

// Accepted tokens (`[]`: any), request and response by path: see row.ts. Use `assumedRow` and "~" for paths and fields that no
// real server has confirmed yet. The notation of fields.ts, in short: `a?` can be missing, `a:x|y` is one of these values,
// `a:x|x` always x, `a:blank` a text that can be empty, and `a:Price|` a price that can be. "/" separates alternative forms, "…"
// allows further fields. Types with a capital letter are units of amounts: see figures.ts. "±" allows negative amounts, "#"
// requires numbers instead of texts in requests. In POST requests, txn_id is the id of the user's verification.

const clientIdField = 'client_order_id:ownId';
// The last page has no page_cursor, or 0.
const page = 'limit?:count page_cursor?';
const nextPage = 'page_cursor?:cursor';

// Marks all fields as assumed. The app must not depend on them, such as those in responses to changes.
const allAssumed = (line: string) => line.replace(/(?<=^|[ [{])(?=\w)/g, '~');

// card_number only has the last four digits. FROZEN cards were frozen by the user, BLOCKED ones by the issuer. A family card
// belongs to the user who ordered it, and is used by share_user_id.
const issuedCard =
  'card_id ~card_type:NORMAL|VIP|FAMILY|CORPORATE|CO_BRANDED_GMGN|MASTER ' +
  '~status:PENDING|ACTIVE|FROZEN|BLOCKED|CANCELLED card_info{card_number holder_name?:blank} ~is_owner:flag ' +
  '~share_user_id?:blank ~share_card_tips?:blank ~create_at:ms ~client_order_id?:blank';

// Lists of country codes. balance_limit is the total balance in USDT that an application requires.
const rules =
  'white_country_list:texts balance_rules?[all_country?:flag country?:texts balance_limit:number]';

const address = 'region city street house_number post_code';
const cardholder = 'cardholder_first_name cardholder_surname contact_number email';
const application = `${cardholder} birth_date ${address} ${clientIdField}`;

const transferSource = 'product_id product_name:blank';
// Both amounts are whole numbers, as text.
const autoTransfer = `coin enabled:flag trigger_amount:Coin transfer_amount:Coin transfer_source_list[${transferSource}]`;
const transfer =
  'id ~card_id ~direction:IN|OUT ~coin ~amount:Coin ~product_id ~product_name:blank ~is_auto:flag ' +
  '~status:PENDING|SUCCESS|FAIL ~create_at:ms ~client_order_id?:blank';

const spendingLimit = '{amount_limit?:#Coin max_amount_limit?:#Coin used_amount_limit?:#Coin}';

// Amounts are unsigned; the payment's type gives the sign. Amounts that don't apply are missing. coin is only set if it isn't
// USDT.
const payment =
  '~card_id ~card_number amount:Coin coin? fee_amount?:Coin cross_fee_amount?:Coin ' +
  'atm_withdraw_fee_amount?:Coin account_markup_amount?:Coin account_currency? origin_amount?:Coin ' +
  'origin_currency? ~reimb_voucher_remark?:blank ~reimb_voucher_file?[~file_key ~file_name]';
const rejectionReasons = 'reason_map?{en? …} restricted_country_reason?:blank';
const visaKinds = 'PAYMENT|ATM|REFUND|REVERSAL|FEE';
// RELEASED: reserved by the shop, and cancelled later.
const visaStates = 'PENDING|SUCCESS|FAIL|RELEASED';
const visaPayment =
  `~tx_id tx_type:${visaKinds} ~status:${visaStates} ~related_tx_id?:blank ~merchant_name:blank ~create_at:ms ${payment} ` +
  allAssumed(rejectionReasons);
// Here, txn_id is the id of the payment. txn_type: C is a payment, R a refund, A an adjustment, D a credit.
const masterPayment =
  '~txn_id txn_type:C|R|A|D ~status:PENDING|SUCCESS|FAIL related_txn_id?:blank merchant_name:blank create_at:ms ' +
  `total_amount:Coin total_amount_coin? rebate?:Coin ${payment} ${rejectionReasons}`;
const paymentFilter = `card_id? start_time?:ms end_time?:ms ${page}`;

// A missing status means PENDING.
const approval =
  'id ~card_id ~card_number status?:PENDING|PASS|REJECT|TIMEOUT ~merchant_name:blank ~amount:Coin ~currency ~cost?:Coin ' +
  '~create_at:ms ~expire_at:ms';

const delivery =
  `card_id logistics_status:INIT|WAIT_RECEIVE|RECEIVED ${address} ` +
  '~cardholder_name:blank ~contact_number:blank';
// need_points is the price in credits, cur_exchange_times the number of the user's redemptions.
const benefit = 'equity_id need_points?:number cur_exchange_times?:count';
const trip =
  '~order_id ~status:PENDING|CONFIRMED|PAID|CANCELLED ~title:blank ~order_amount:Coin ~order_currency ~create_at:ms ' +
  '~finish_at?:ms ~cashback_at?:ms cashback_amount?:±Usdt extra_data?{biz_category sub_biz_category?:blank}';

// Paths with `card` are for Visa cards, those with `master_card` for Mastercards.
export const card: Rows = {
  // Lists of country codes: the special ones need no address for a Mastercard, the banned ones get no Visa cards.
  'GET straitsXHost/card/config': assumedRow(
    'Access',
    '',
    `visa_card_create_card_rules{${rules}} master_card_create_card_rules{${rules}} ` +
      'special_master_card_country?:texts visa_ban_country?:texts',
  ),

  // Cards and applications
  'GET straitsXHost/{card|master_card}/list': assumedRow('Access', '', `~list[${issuedCard}]`),
  // Cards that aren't shared. assets = free + frozen; frozen is reserved by merchants.
  'GET straitsXHost/{card|master_card}/balance': assumedRow(
    'Access',
    '',
    '~list[~card_id coin free:Coin assets:Coin frozen:Coin points:number ~apr:Fraction]',
  ),
  'GET straitsXHost/share_card/balance': [
    'Access',
    'share_card_type:FAMILY|CORPORATE',
    '[card_id balance?:Coin …]',
  ],
  'POST straitsXHost/card/create': assumedRow(
    'Access',
    `card_type:NORMAL|VIP ${application} / ` +
      `card_type:FAMILY|FAMILY ${application} share_user_id share_card_tips identify_uri txn_id / ` +
      `card_type:CORPORATE|CORPORATE ${application} share_user_id / ` +
      `card_type:CO_BRANDED_GMGN|CO_BRANDED_GMGN ${application} txn_id`,
    issuedCard,
  ),
  // Some countries don't require the address.
  'POST straitsXHost/master_card/create': assumedRow(
    'Access',
    `${cardholder} region? city? street? house_number? post_code? ${clientIdField}`,
    issuedCard,
  ),

  // A POST request, as responses with card secrets must not be cached.
  'POST straitsXHost/{card|master_card}/detail': assumedRow(
    'Access',
    'card_id txn_id',
    '~card_id ~card_number ~cvv ~expiry ~holder_name:blank ~billing_address:blank',
  ),
  'POST straitsXHost/{card|master_card}/status': assumedRow(
    'Access',
    'card_id status:ACTIVE|FROZEN txn_id',
    allAssumed(issuedCard),
  ),
  // Despite its path, for cards of both issuers.
  'GET straitsXHost/card/spending_limit': [
    'Access',
    'card_id',
    `TRANSACTION?${spendingLimit} DAY?${spendingLimit} MONTH?${spendingLimit}`,
  ],
  'POST straitsXHost/card/spending_limit': ['Access', '~card_id ~TRANSACTION:#Coin ~DAY:#Coin ~MONTH:#Coin'],

  // Transfers to and from cards. The product_id of the spot account is 0.
  'GET straitsXHost/{card|master_card}/transfer_sources': assumedRow(
    'Access',
    '',
    `source_list?[${transferSource} ~coin ~free:Coin]`,
  ),
  'POST straitsXHost/{card|master_card}/transfer': assumedRow(
    'Access',
    `direction:IN|IN card_id coin amount:Coin product_id txn_id ${clientIdField} / ` +
      `direction:OUT|OUT card_id coin amount:Coin ${clientIdField}`,
    allAssumed(transfer),
  ),
  'GET straitsXHost/{card|master_card}/transfer_history': assumedRow(
    'Access',
    `card_id? client_order_id? ${page}`,
    `records?[${transfer}] ${nextPage}`,
  ),
  'GET straitsXHost/{card|master_card}/auto_transfer': assumedRow('Access', 'card_id', autoTransfer),
  'POST straitsXHost/{card|master_card}/auto_transfer': assumedRow(
    'Access',
    `card_id ${autoTransfer} txn_id`,
    allAssumed(autoTransfer),
  ),

  // Payments
  'GET straitsXHost/card/transactions': assumedRow(
    'Access',
    `${paymentFilter} tx_type?:${visaKinds} status?:${visaStates}`,
    `~records[${visaPayment}] ~${nextPage}`,
  ),
  'GET straitsXHost/card/transaction': assumedRow('Access', 'tx_id', visaPayment),
  'GET straitsXHost/master_card/transactions': assumedRow(
    'Access',
    `${paymentFilter} txn_type?:C|R|A|D status?:PENDING|SUCCESS|FAIL`,
    `~records[${masterPayment}] ~${nextPage}`,
  ),
  'GET straitsXHost/master_card/transaction': assumedRow('Access', 'txn_id', masterPayment),
  'POST straitsXHost/v1/transaction/reim_voucher/save': [
    'Access',
    'tx_id op_type:ALL_SAVE|ALL_SAVE reimb_voucher_remark:blank reimb_voucher_file[file_key file_name]',
  ],

  // Payments that need the user's approval
  'GET straitsXHost/{card|master_card}/verify/list': [
    'Access',
    `card_id ${page}`,
    `~records[${approval}] ~${nextPage}`,
  ],
  'GET straitsXHost/{card|master_card}/verify/detail': ['Access', 'id', approval],
  // Only the first decision counts. The response contains it.
  'POST straitsXHost/{card|master_card}/verify/commit': [
    'Access',
    '~id ~status:PASS|REJECT',
    allAssumed(approval),
  ],
  'GET straitsXHost/{card|master_card}/verify/pending_count': ['Access', 'card_id', '~count:count'],
  'GET straitsXHost/{card|master_card}/verify/batch_pending_count': [
    'Access',
    '',
    '~list[~card_id ~count:count]',
  ],
  // The method is missing until the user chooses one.
  'GET straitsXHost/card/verify/query': ['Access', 'card_id', '~method?:OOB|SMS_OTP'],
  'POST straitsXHost/card/verify/method': ['Access', 'card_id method:OOB|SMS_OTP txn_id'],
  // Rejected if the card already has a method.
  'POST straitsXHost/card/verify/method_no2fa': ['Access', 'card_id method:OOB|SMS_OTP'],

  // Physical cards. The record can be missing if none was ordered.
  'GET straitsXHost/card/physical/list': ['Access', 'card_id?', `records[${delivery}]`],
  'POST straitsXHost/card/physical/logistic_upsert': [
    'Access',
    `card_id ${address} ~cardholder_name ~contact_number`,
    allAssumed(delivery),
  ],
  'POST straitsXHost/card/physical/change_state': [
    'Access',
    'card_id action:SUBMIT|RECEIVE',
    allAssumed(delivery),
  ],
  // url can be opened once, within minutes.
  'GET straitsXHost/card/physical/pin_iframe': ['Access', 'card_id txn_id', '~url'],
  // The issuer's page, which the sandbox provides itself.
  'GET straitsXHost/card/pin_page': 'assumed',
  'POST straitsXHost/card/pin_page': 'assumed',
  'GET straitsXHost/card/physical/invite_info': [
    'Access',
    '',
    '~invite_code ~goal:count ~invited_count:count ~applied_count:count ~received_count:count ' +
      '~list[~uid ~status:INVITED|APPLIED|RECEIVED ~create_at:ms]',
  ],

  // Apple Pay sends all fields except txn_id, other wallets send txn_id and fields of their own.
  'POST straitsXHost/card/pay_bind/generate_bind_data': [
    'Access',
    'card_id?:blank pay_platform? nonce? nonce_signature? apple_public_certificates?:texts txn_id? …',
    'encrypted_pass_data activation_data ephemeral_public_key …',
  ],
  // The app doesn't send the next three.
  'POST straitsXHost/card/pay_bind/save': ['Access', '…'],
  'GET straitsXHost/card/pay_bind/query': ['Access', '…'],
  'POST straitsXHost/card/pay_bind/xx': ['Access'],

  // Interest on card balances, by day (UTC). next_time is the next payment.
  'GET straitsXHost/{card|master_card}/profit': assumedRow(
    'Access',
    'card_id',
    '~coin ~total:Coin ~yesterday:Coin ~apr:Fraction ~next_time:ms',
  ),
  'GET straitsXHost/{card|master_card}/profit_history': assumedRow(
    'Access',
    `card_id ${page}`,
    `~records[~date:date ~coin ~profit:Coin ~balance:Coin ~apr:Fraction] ~${nextPage}`,
  ),
  // OUT is paid to the user, IN is taken back.
  'GET straitsXHost/master_card/rebates': assumedRow(
    'Access',
    `txn_id? ${page}`,
    `~records[~id ~txn_id side:IN|OUT rebate?:Coin coin merchant_name?:blank create_at:ms] ~${nextPage}`,
  ),
  // Tasks that raise the interest rate of a VIP card from base_apr to apr. BLOCK: not available yet.
  'GET straitsXHost/user_task/list': [
    'Access',
    'task_template:VIP_APR_TASK|VIP_APR_TASK',
    'task_list[~task_id state:FINISHED|PROCESS|BLOCK ~title:blank ~content:blank ~base_apr:Fraction ~apr:Fraction ' +
      '~current:decimal ~target:decimal]',
  ],

  // Benefits
  'GET straitsXHost/card/equity/list': assumedRow('Access', '', `list?[${benefit}]`),
  'POST straitsXHost/card/equity/redeem': assumedRow(
    'Access',
    `equity_id ${clientIdField}`,
    allAssumed(benefit),
  ),
  'POST straitsXHost/card/equity/redeem_detail': assumedRow(
    'Access',
    'equity_id',
    '~equity_id ~redeem_code ~expire_at?:ms ~url?:blank',
  ),
  'GET straitsXHost/card/trip/orders': assumedRow('Access', page, `~records[${trip}] ~${nextPage}`),
  'GET straitsXHost/card/trip/order': assumedRow('Access', 'order_id', trip),

  // Private files, which are encrypted before the upload. `key` is the file's key, encrypted with the public key of the request.
  'POST balanceApiHostV2/sensitive_file/pre_upload/': [
    'FullToken',
    'public_key content_type content_length:count source_tag?',
    '~file_key ~key ~upload_url',
  ],
  'POST balanceApiHostV2/sensitive_file/url/': assumedRow(
    'FullToken',
    'file_key public_key',
    'key download_url',
  ),
  // Upload and download URLs from the responses above. They work once, within minutes, without authentication.
  'PUT balanceApiHostV2/sensitive_file/content/{id}': 'assumed',
  'GET balanceApiHostV2/sensitive_file/content/{id}': 'assumed',
};

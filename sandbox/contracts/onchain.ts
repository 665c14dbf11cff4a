// Describes requests and responses of the real on-chain wallet.

import { assumedRow, type Rows } from './row';

// Accepted authentication tokens (`[]`: any), request and response by path: see row.ts. The notation of fields.ts, in short: `a?`
// can be missing, `a:x|y` is one of these values, `a:x|x` always x, `a:Price|` can be empty, "/" separates alternative forms, and
// "…" allows further fields. `~a` and the path of an `assumedRow` aren't confirmed by a real server yet. Sockets have the query,
// messages of the app, and messages of the server. `a:units` is an amount in the token's smallest unit, `a:Coin` one in whole
// tokens. `txn_id` is the user's verification, `tx_id` a transaction of the wallet.

const page = 'cursor? limit:count';
const next = 'next?:blank';
const token = 'token_address:address symbol logo?:blank';
/** Marks all fields as assumed. */
export const assumedFields = (fields: string) => fields.replaceAll(/(^|[ [{])~?(?=\w)/g, '$1~');
/** The token of a transaction. "~" only refers to its first field, the address. */
const transactionToken = `~${token}`;
// Wei per unit of gas.
const gasPrice = 'base_fee:units priority_fee:units';
const gas = `${gasPrice} gas_limit:units`;
const clientIdField = 'client_order_id:ownId';

// Only the object of the transaction's type is set. tx_hash is missing until the transaction is on the chain. out_amount is the
// amount that was quoted, result_out_amount the one that was received.
const transaction =
  'tx_id ~client_order_id?:blank tx_type:transfer_in|transfer_out|swap|approve ' +
  'status:pending|cancelling|success|failed|cancelled tx_hash?:blank wallet_address:address ~create_time:ms ' +
  `transfer_in?{token{${transactionToken}} amount:Coin from_address:address} ` +
  `transfer_out?{token{${transactionToken}} amount:Coin to_address:address} ` +
  `swap?{in_token{${transactionToken}} out_token{${transactionToken}} ~in_amount:Coin out_amount:Coin ` +
  'result_out_amount?:Coin contract_address:address} ' +
  `approve?{token{${transactionToken}} ~amount:Coin spender_address:address} ` +
  `gas?{${gas} eth_usd_price?:Usd fee_amount?:Coin}`;

/** The user's on-chain wallet. */
export const onchain: Rows = {
  'GET walletAccountHost/wallet/v1/wallet_info': assumedRow(
    'Access',
    '',
    'address:address ~total_usd?:Usd ~today_pnl_usd?:±Usd ~today_pnl_percent?:±Percent',
  ),
  // template determines where the introduction leads.
  'GET walletAccountHost/wallet/v1/deposited': assumedRow(
    'Access',
    'wallet:address',
    'deposited:flag intro?:blank template?:transfer|deposit',
  ),
  // price_24h is the price change within a day. is_show_alert marks tokens that the server warns of.
  'GET walletAccountHost/wallet/v1/balances': [
    'Access',
    `include_zero:flag ${page} orderby?:price|value|cost|pnl direction?:asc|desc`,
    `balances[${token} name:blank decimals?:count balance:Coin price?:Usd price_24h?:±Percent value?:Usd ` +
      `~cost?:Usd ~pnl?:±Usd is_show_alert?:flag] ${next}`,
  ],
  'GET walletAccountHost/wallet/v1/token_balance': assumedRow(
    'Access',
    'chain:eth|eth token_address:address',
    'token_address:address balance:Coin',
  ),
  // The request has either tx_id or client_order_id, which finds a transaction after a lost response. The response only has
  // tx_id if the request doesn't.
  'GET walletAccountHost/wallet/v1/history_detail': assumedRow(
    'Access',
    'tx_id? client_order_id?',
    transaction.replace('tx_id', 'tx_id?'),
  ),
  'GET walletAccountHost/wallet/v1/history': assumedRow(
    'Access',
    `${page} include_pending:flag`,
    `history[${transaction}] ${next}`,
  ),

  'GET walletAccountHost/wallet/v1/managed_tokens': assumedRow(
    'Access',
    '',
    'tokens[address:address symbol ~name:blank ~logo?:blank ~decimals?:count hidden:flag]',
  ),
  // The list replaces the old one.
  'POST walletAccountHost/wallet/v1/managed_tokens': assumedRow(
    'Access',
    'tokens[token_address:address hidden:flag]',
  ),

  'GET walletAccountHost/wallet/v1/gas_price': assumedRow(
    'Access',
    'chain:eth|eth',
    `${gasPrice} ${assumedFields(`eth_usd_price?:Usd options[type:slow|medium|fast ${gasPrice} wait_seconds:count]`)}`,
  ),
  'POST walletAccountHost/wallet/v1/swap_route': assumedRow(
    'Access',
    'in_token:address out_token:address in_amount:units slippage:Percent',
    '~in_token:address ~out_token:address ~in_amount:units ~out_amount:units ~min_out_amount:units slippage:Percent ' +
      'gas_limit:units ~contract_address:address ~price_impact_percent?:±Percent',
  ),
  'GET walletAccountHost/wallet/v1/recommend_slippage': assumedRow(
    'Access',
    'token_address:address',
    '~slippage:Percent',
  ),
  // Approved if the allowance covers the amount.
  'GET walletAccountHost/wallet/v1/approve_status': assumedRow(
    'Access',
    'token_address:address amount:units',
    'approve_status:approved|pending|unapproved contract_address:address ~allowance:units',
  ),
  'POST walletAccountHost/wallet/v1/simulate_approve': assumedRow(
    'Access',
    'token_address:address spender_address:address',
    'gas_limit:units',
  ),
  'POST walletAccountHost/wallet/v1/simulate_transfer': assumedRow(
    'Access',
    'token_address:address to_address:address amount:units',
    'gas_limit:units',
  ),

  'POST walletAccountHost/wallet/v1/swap': [
    'Spot signed',
    `txn_id ${clientIdField} in_token:address out_token:address in_amount:units ~min_out_amount:units slippage:Percent ` +
      `contract_address?:address ${gas}`,
    'tx_id',
  ],
  'POST walletAccountHost/wallet/v1/approve': [
    'Spot signed',
    `txn_id ${clientIdField} token_address:address spender_address:address amount:units ${gas}`,
    'tx_id',
  ],
  // Transfers to addresses need a verification. Transfers to the user's exchange account don't, and have no address.
  'POST walletAccountHost/wallet/v1/transfer': [
    'Spot signed',
    `txn_id ${clientIdField} token_address:address to_address:address amount:units ${gas} / ` +
      `to_type:velkor_deposit|velkor_deposit ${clientIdField} token_address:address amount:units ${gas}`,
    'tx_id',
  ],
  'POST walletAccountHost/wallet/v1/{accelerate_tx|cancel_tx}': [
    'Spot signed',
    `tx_id ${gasPrice}`,
    gasPrice,
  ],

  // Claims have no client id. The change of claimable_amount shows whether one has arrived.
  'POST walletAccountHost/wallet/v1/rebate_claim_apply': ['Access', 'token:address'],
  'GET walletAccountHost/wallet/v1/rebate_user_token': [
    'Access',
    page,
    assumedFields(`list[${token} claimable_amount:Coin claimed_amount:Coin value_usd?:Usd] ${next}`),
  ],
  'GET walletAccountHost/wallet/v1/rebate_claim_history': [
    'Access',
    page,
    assumedFields(
      `list[claim_id ${token} amount:Coin status:pending|success|reject create_time:ms tx_hash?:blank] ${next}`,
    ),
  ],
  'GET walletAccountHost/wallet/v1/rebate_history': [
    'Access',
    `${page} type:rebate|cashback`,
    assumedFields(`list[record_id ${token} amount:Coin create_time:ms from_user?:blank] ${next}`),
  ],
  'GET walletAccountHost/wallet/v1/rebate_rank': [
    'Access',
    '',
    'rank_list[~rank:count ~name:blank ~avatar?:blank ~amount_usd:Usd]',
  ],

  // Sent after a change, with only the changed balance or transaction.
  'SOCKET TRADE_ORDERS/stream#trelm_balance': [
    [],
    '',
    '…',
    'channel ~data{~token_address:address ~balance:Coin} …',
  ],
  'SOCKET TRADE_ORDERS/stream#trelm_transaction': [[], '', '…', `channel data{${transaction}} …`],
};

import { chosen, type Rows } from './row';

const page = 'cursor? limit:count';
const next = 'next?:blank';
const token = 'token_address:address symbol logo?:blank';
/** Marks all fields of a record that nobody has settled. */
export const madeUp = (fields: string) => fields.replaceAll(/(^|[ [{])~?(?=\w)/g, '$1~');
/** As others tell of it in a transaction: by its symbol and picture. */
const moved = `~${token}`;
// Wei for each unit of gas.
const fees = 'base_fee:units priority_fee:units';
const gas = `${fees} gas_limit:units`;
const once = 'client_order_id:ownId';

// Amounts are whole tokens. One record is filled, that of its kind; tx_hash is missing until the chain has one.
const transaction =
  'tx_id ~client_order_id?:blank tx_type:transfer_in|transfer_out|swap|approve ' +
  'status:pending|cancelling|success|failed|cancelled tx_hash?:blank wallet_address:address ~create_time:ms ' +
  `transfer_in?{token{${moved}} amount:decimal from_address:address} ` +
  `transfer_out?{token{${moved}} amount:decimal to_address:address} ` +
  `swap?{in_token{${moved}} out_token{${moved}} ~in_amount:decimal out_amount:decimal ` +
  'result_out_amount?:decimal contract_address:address} ' +
  `approve?{token{${moved}} ~amount:decimal spender_address:address} ` +
  `gas?{${gas} eth_usd_price?:decimal fee_amount?:decimal}`;

/** A user's own wallet on the chain. Slippage is percent: 0.5 is 0.5 %. */
export const onchain: Rows = {
  'GET walletAccountHost/wallet/v1/wallet_info': chosen(
    'Access',
    '',
    'address:address ~total_usd?:decimal ~today_pnl_usd?:decimal ~today_pnl_percent?:decimal',
  ),
  // template tells where the introduction leads.
  'GET walletAccountHost/wallet/v1/deposited': chosen(
    'Access',
    'wallet:address',
    'deposited:flag intro?:blank template?:transfer|deposit',
  ),
  'GET walletAccountHost/wallet/v1/balances': [
    'Access',
    `include_zero:flag ${page} orderby?:price|value|cost|pnl direction?:asc|desc`,
    `balances[${token} name:blank decimals?:count balance:decimal price?:decimal price_24h?:decimal value?:decimal ` +
      `~cost?:decimal ~pnl?:decimal is_show_alert?:flag] ${next}`,
  ],
  'GET walletAccountHost/wallet/v1/token_balance': chosen(
    'Access',
    'chain:eth|eth token_address:address',
    'token_address:address balance:decimal',
  ),
  // One of both: by client_order_id, a change whose answer was lost is found again. Who asks by tx_id isn't told it again.
  'GET walletAccountHost/wallet/v1/history_detail': chosen(
    'Access',
    'tx_id? client_order_id?',
    transaction.replace('tx_id', 'tx_id?'),
  ),
  'GET walletAccountHost/wallet/v1/history': chosen(
    'Access',
    `${page} include_pending:flag`,
    `history[${transaction}] ${next}`,
  ),

  'GET walletAccountHost/wallet/v1/managed_tokens': chosen(
    'Access',
    '',
    'tokens[address:address symbol ~name:blank ~logo?:blank ~decimals?:count hidden:flag]',
  ),
  // The whole list: a token that isn't in it is dropped, a new one added.
  'POST walletAccountHost/wallet/v1/managed_tokens': chosen(
    'Access',
    'tokens[token_address:address hidden:flag]',
  ),

  'GET walletAccountHost/wallet/v1/gas_price': chosen(
    'Access',
    'chain:eth|eth',
    `${fees} ${madeUp(`eth_usd_price?:decimal options[type:slow|medium|fast ${fees} wait_seconds:count]`)}`,
  ),
  'POST walletAccountHost/wallet/v1/swap_route': chosen(
    'Access',
    'in_token:address out_token:address in_amount:units slippage:decimal',
    '~in_token:address ~out_token:address ~in_amount:units ~out_amount:units ~min_out_amount:units slippage:decimal ' +
      'gas_limit:units ~contract_address:address ~price_impact_percent?:decimal',
  ),
  'GET walletAccountHost/wallet/v1/recommend_slippage': chosen(
    'Access',
    'token_address:address',
    '~slippage:decimal',
  ),
  // Approved is what covers the amount.
  'GET walletAccountHost/wallet/v1/approve_status': chosen(
    'Access',
    'token_address:address amount:units',
    'approve_status:approved|pending|unapproved contract_address:address ~allowance:units',
  ),
  'POST walletAccountHost/wallet/v1/simulate_approve': chosen(
    'Access',
    'token_address:address spender_address:address',
    'gas_limit:units',
  ),
  'POST walletAccountHost/wallet/v1/simulate_transfer': chosen(
    'Access',
    'token_address:address to_address:address amount:units',
    'gas_limit:units',
  ),

  'POST walletAccountHost/wallet/v1/swap': [
    'Spot signed',
    `txn_id ${once} in_token:address out_token:address in_amount:units ~min_out_amount:units slippage:decimal ` +
      `contract_address?:address ${gas}`,
    'tx_id',
  ],
  'POST walletAccountHost/wallet/v1/approve': [
    'Spot signed',
    `txn_id ${once} token_address:address spender_address:address amount:units ${gas}`,
    'tx_id',
  ],
  // To an address with a proof; into the user's own exchange account without one, and without an address.
  'POST walletAccountHost/wallet/v1/transfer': [
    'Spot signed',
    `txn_id ${once} token_address:address to_address:address amount:units ${gas} / ` +
      `to_type:velkor_deposit|velkor_deposit ${once} token_address:address amount:units ${gas}`,
    'tx_id',
  ],
  'POST walletAccountHost/wallet/v1/{accelerate_tx|cancel_tx}': ['Spot signed', `tx_id ${fees}`, fees],

  // The claim has no id of its own: claimable_amount tells whether it arrived.
  'POST walletAccountHost/wallet/v1/rebate_claim_apply': ['Access', 'token:address'],
  'GET walletAccountHost/wallet/v1/rebate_user_token': [
    'Access',
    page,
    madeUp(`list[${token} claimable_amount:decimal claimed_amount:decimal value_usd?:decimal] ${next}`),
  ],
  'GET walletAccountHost/wallet/v1/rebate_claim_history': [
    'Access',
    page,
    madeUp(
      `list[claim_id ${token} amount:decimal status:pending|success|reject create_time:ms tx_hash?:blank] ${next}`,
    ),
  ],
  'GET walletAccountHost/wallet/v1/rebate_history': [
    'Access',
    `${page} type:rebate|cashback`,
    madeUp(`list[record_id ${token} amount:decimal create_time:ms from_user?:blank] ${next}`),
  ],
  'GET walletAccountHost/wallet/v1/rebate_rank': [
    'Access',
    '',
    'rank_list[~rank:count ~name:blank ~avatar?:blank ~amount_usd:decimal]',
  ],

  // Told when a balance or a state has changed, of the one token or transaction alone.
  'SOCKET TRADE_ORDERS/stream#trelm_balance': [
    [],
    '',
    '…',
    'channel ~data{~token_address:address ~balance:decimal} …',
  ],
  'SOCKET TRADE_ORDERS/stream#trelm_transaction': [[], '', '…', `channel data{${transaction}} …`],
};

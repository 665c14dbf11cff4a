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
  `transfer_in?{token{${moved}} amount:Coin from_address:address} ` +
  `transfer_out?{token{${moved}} amount:Coin to_address:address} ` +
  `swap?{in_token{${moved}} out_token{${moved}} ~in_amount:Coin out_amount:Coin ` +
  'result_out_amount?:Coin contract_address:address} ' +
  `approve?{token{${moved}} ~amount:Coin spender_address:address} ` +
  `gas?{${gas} eth_usd_price?:Usd fee_amount?:Coin}`;

/** A user's own wallet on the chain. */
export const onchain: Rows = {
  'GET walletAccountHost/wallet/v1/wallet_info': chosen(
    'Access',
    '',
    'address:address ~total_usd?:Usd ~today_pnl_usd?:±Usd ~today_pnl_percent?:±Percent',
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
    `balances[${token} name:blank decimals?:count balance:Coin price?:Usd price_24h?:±Percent value?:Usd ` +
      `~cost?:Usd ~pnl?:±Usd is_show_alert?:flag] ${next}`,
  ],
  'GET walletAccountHost/wallet/v1/token_balance': chosen(
    'Access',
    'chain:eth|eth token_address:address',
    'token_address:address balance:Coin',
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
    `${fees} ${madeUp(`eth_usd_price?:Usd options[type:slow|medium|fast ${fees} wait_seconds:count]`)}`,
  ),
  'POST walletAccountHost/wallet/v1/swap_route': chosen(
    'Access',
    'in_token:address out_token:address in_amount:units slippage:Percent',
    '~in_token:address ~out_token:address ~in_amount:units ~out_amount:units ~min_out_amount:units slippage:Percent ' +
      'gas_limit:units ~contract_address:address ~price_impact_percent?:±Percent',
  ),
  'GET walletAccountHost/wallet/v1/recommend_slippage': chosen(
    'Access',
    'token_address:address',
    '~slippage:Percent',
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
    `txn_id ${once} in_token:address out_token:address in_amount:units ~min_out_amount:units slippage:Percent ` +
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
    madeUp(`list[${token} claimable_amount:Coin claimed_amount:Coin value_usd?:Usd] ${next}`),
  ],
  'GET walletAccountHost/wallet/v1/rebate_claim_history': [
    'Access',
    page,
    madeUp(
      `list[claim_id ${token} amount:Coin status:pending|success|reject create_time:ms tx_hash?:blank] ${next}`,
    ),
  ],
  'GET walletAccountHost/wallet/v1/rebate_history': [
    'Access',
    `${page} type:rebate|cashback`,
    madeUp(`list[record_id ${token} amount:Coin create_time:ms from_user?:blank] ${next}`),
  ],
  'GET walletAccountHost/wallet/v1/rebate_rank': [
    'Access',
    '',
    'rank_list[~rank:count ~name:blank ~avatar?:blank ~amount_usd:Usd]',
  ],

  // Told when a balance or a state has changed, of the one token or transaction alone.
  'SOCKET TRADE_ORDERS/stream#trelm_balance': [
    [],
    '',
    '…',
    'channel ~data{~token_address:address ~balance:Coin} …',
  ],
  'SOCKET TRADE_ORDERS/stream#trelm_transaction': [[], '', '…', `channel data{${transaction}} …`],
};

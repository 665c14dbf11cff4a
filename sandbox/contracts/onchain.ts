// Requests and responses of the real on-chain wallet.
// No real server has confirmed yet what is "assumed".
// txn_id is the user's verification, tx_id a transaction of the wallet.

import { coinAmount, percent, signed, usd } from './amounts';
import type { Contracts } from './contract';
import { allAssumed, anyFields, assumed, listOf, oneOf, optional } from './fields';
import {
  anyText,
  boolean,
  chainAddress,
  clientId,
  integer,
  smallestUnits,
  text,
  timestampMs,
} from './values';

/**
 * Query fields of the lists that come in pages. The first request has no cursor, and later ones
 * pass on the `next` of the response before: limit 20 without a cursor, then limit 20 with the
 * cursor that came back. limit is required, so each request has to choose a page size. Some lists
 * use the object as their whole query, others spread it and add filters such as include_zero or
 * type. The filters should stay the same while paging, since a cursor comes from a list that was
 * requested with them.
 */
const page = { cursor: optional(text), limit: integer };
/**
 * The counterpart of page in responses. The constant is an object with a field of the same name,
 * so it has to be spread: `...next` puts the field beside the list, while a plain `next` would
 * nest it one level deeper. The field can be missing and, being anyText, also empty. Code that
 * reads pages must treat both as the end and must not send an empty cursor. In the rebate lists
 * the spread is inside allAssumed, so there the field itself is unconfirmed, which is not so for
 * balances and history.
 */
const next = { next: optional(anyText) };
/**
 * What balances and rebate lists tell about a token at least. The logo can be missing or empty, so
 * a display needs the symbol as a fallback. transactionToken spreads this object and then writes
 * token_address again. That order matters, because the later field wins: with the spread at the
 * end, the address would lose its mark as assumed. managed_tokens doesn't spread the object, since
 * its response calls the contract `address`, although its request says token_address. Requests for
 * swaps name tokens by their address alone.
 */
const token = { token_address: chainAddress, symbol: text, logo: optional(anyText) };
/** The token of a transaction. Only the name of the address field is assumed. */
const transactionToken = { ...token, token_address: assumed(chainAddress) };
// Wei per unit of gas.
const gasPrice = { base_fee: smallestUnits, priority_fee: smallestUnits };
/**
 * Fee fields of the requests that send a new transaction: swap, approve and both kinds of
 * transfer. The prices are in Wei per unit and gas_limit is a number of units, so the highest fee
 * is their product. With a base fee of 20000000000, a priority fee of 1000000000 and a limit of
 * 21000, it is 441000000000000 Wei, or 0.000441 ETH. The limit comes from an earlier request:
 * swap_route, simulate_approve or simulate_transfer. accelerate_tx and cancel_tx only take
 * gasPrice, because they refer to an existing transaction by tx_id and send no new limit.
 */
const gas = { ...gasPrice, gas_limit: smallestUnits };
/**
 * The id that the caller gives to a swap, an approval or a transfer. It is required in all of
 * them, since tx_id only exists in the response: if that gets lost, history_detail can still find
 * the transaction by this id. For this to work, the caller must keep the id before sending, and
 * should look it up before sending again. It isn't the same as txn_id, which proves the user's
 * verification and is missing in transfers to the exchange account. accelerate_tx and cancel_tx
 * have no such id, as they already know the tx_id.
 */
const clientIdField = { client_order_id: clientId };

// Only the object of the transaction's type is set. tx_hash is missing until the transaction is on the chain. out_amount is the
// amount that was quoted, result_out_amount the one that was received.
const transaction = {
  tx_id: text,
  client_order_id: assumed(optional(anyText)),
  tx_type: oneOf('transfer_in', 'transfer_out', 'swap', 'approve'),
  status: oneOf('pending', 'cancelling', 'success', 'failed', 'cancelled'),
  tx_hash: optional(anyText),
  wallet_address: chainAddress,
  create_time: assumed(timestampMs),
  transfer_in: optional({ token: transactionToken, amount: coinAmount, from_address: chainAddress }),
  transfer_out: optional({ token: transactionToken, amount: coinAmount, to_address: chainAddress }),
  swap: optional({
    in_token: transactionToken,
    out_token: transactionToken,
    in_amount: assumed(coinAmount),
    out_amount: coinAmount,
    result_out_amount: optional(coinAmount),
    contract_address: chainAddress,
  }),
  approve: optional({ token: transactionToken, amount: assumed(coinAmount), spender_address: chainAddress }),
  gas: optional({ ...gas, eth_usd_price: optional(usd), fee_amount: optional(coinAmount) }),
};

/** The user's on-chain wallet. */
export const onchain: Contracts = {
  'GET walletAccountHost/wallet/v1/wallet_info': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      address: chainAddress,
      ...allAssumed({
        total_usd: optional(usd),
        today_pnl_usd: optional(signed(usd)),
        today_pnl_percent: optional(signed(percent)),
      }),
    },
  },
  // template determines where the introduction leads.
  'GET walletAccountHost/wallet/v1/deposited': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { wallet: chainAddress },
    response: {
      deposited: boolean,
      intro: optional(anyText),
      template: optional(oneOf('transfer', 'deposit')),
    },
  },
  // price_24h is the price change within a day. is_show_alert marks tokens that the server warns of.
  'GET walletAccountHost/wallet/v1/balances': {
    tokens: 'Access',
    query: {
      include_zero: boolean,
      ...page,
      orderby: optional(oneOf('price', 'value', 'cost', 'pnl')),
      direction: optional(oneOf('asc', 'desc')),
    },
    response: {
      balances: listOf({
        ...token,
        name: anyText,
        decimals: optional(integer),
        balance: coinAmount,
        price: optional(usd),
        price_24h: optional(signed(percent)),
        value: optional(usd),
        cost: assumed(optional(usd)),
        pnl: assumed(optional(signed(usd))),
        is_show_alert: optional(boolean),
      }),
      ...next,
    },
  },
  'GET walletAccountHost/wallet/v1/token_balance': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { chain: 'eth', token_address: chainAddress },
    response: { token_address: chainAddress, balance: coinAmount },
  },
  // The request has either tx_id or client_order_id, which finds a transaction after a lost response. The response only has
  // tx_id if the request doesn't.
  'GET walletAccountHost/wallet/v1/history_detail': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { tx_id: optional(text), client_order_id: optional(text) },
    response: { ...transaction, tx_id: optional(text) },
  },
  'GET walletAccountHost/wallet/v1/history': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { ...page, include_pending: boolean },
    response: { history: listOf(transaction), ...next },
  },

  'GET walletAccountHost/wallet/v1/managed_tokens': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      tokens: listOf({
        address: chainAddress,
        symbol: text,
        ...allAssumed({ name: anyText, logo: optional(anyText), decimals: optional(integer) }),
        hidden: boolean,
      }),
    },
  },
  // The list replaces the old one.
  'POST walletAccountHost/wallet/v1/managed_tokens': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { tokens: listOf({ token_address: chainAddress, hidden: boolean }) },
  },

  'GET walletAccountHost/wallet/v1/gas_price': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { chain: 'eth' },
    response: {
      ...gasPrice,
      ...allAssumed({
        eth_usd_price: optional(usd),
        options: listOf({ type: oneOf('slow', 'medium', 'fast'), ...gasPrice, wait_seconds: integer }),
      }),
    },
  },
  'POST walletAccountHost/wallet/v1/swap_route': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { in_token: chainAddress, out_token: chainAddress, in_amount: smallestUnits, slippage: percent },
    response: {
      ...allAssumed({
        in_token: chainAddress,
        out_token: chainAddress,
        in_amount: smallestUnits,
        out_amount: smallestUnits,
        min_out_amount: smallestUnits,
      }),
      slippage: percent,
      gas_limit: smallestUnits,
      contract_address: assumed(chainAddress),
      price_impact_percent: assumed(optional(signed(percent))),
    },
  },
  'GET walletAccountHost/wallet/v1/recommend_slippage': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { token_address: chainAddress },
    response: { slippage: assumed(percent) },
  },
  // Approved if the allowance covers the amount.
  'GET walletAccountHost/wallet/v1/approve_status': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { token_address: chainAddress, amount: smallestUnits },
    response: {
      approve_status: oneOf('approved', 'pending', 'unapproved'),
      contract_address: chainAddress,
      allowance: assumed(smallestUnits),
    },
  },
  'POST walletAccountHost/wallet/v1/simulate_approve': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { token_address: chainAddress, spender_address: chainAddress },
    response: { gas_limit: smallestUnits },
  },
  'POST walletAccountHost/wallet/v1/simulate_transfer': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { token_address: chainAddress, to_address: chainAddress, amount: smallestUnits },
    response: { gas_limit: smallestUnits },
  },

  'POST walletAccountHost/wallet/v1/swap': {
    tokens: 'Spot signed',
    body: {
      txn_id: text,
      ...clientIdField,
      in_token: chainAddress,
      out_token: chainAddress,
      in_amount: smallestUnits,
      min_out_amount: assumed(smallestUnits),
      slippage: percent,
      contract_address: optional(chainAddress),
      ...gas,
    },
    response: { tx_id: text },
  },
  'POST walletAccountHost/wallet/v1/approve': {
    tokens: 'Spot signed',
    body: {
      txn_id: text,
      ...clientIdField,
      token_address: chainAddress,
      spender_address: chainAddress,
      amount: smallestUnits,
      ...gas,
    },
    response: { tx_id: text },
  },
  // Transfers to addresses need a verification. Transfers to the user's exchange account don't, and have no address.
  'POST walletAccountHost/wallet/v1/transfer': {
    tokens: 'Spot signed',
    body: oneOf(
      {
        txn_id: text,
        ...clientIdField,
        token_address: chainAddress,
        to_address: chainAddress,
        amount: smallestUnits,
        ...gas,
      },
      {
        to_type: 'velkor_deposit',
        ...clientIdField,
        token_address: chainAddress,
        amount: smallestUnits,
        ...gas,
      },
    ),
    response: { tx_id: text },
  },
  'POST walletAccountHost/wallet/v1/{accelerate_tx|cancel_tx}': {
    tokens: 'Spot signed',
    body: { tx_id: text, ...gasPrice },
    response: gasPrice,
  },

  // Claims have no client id. The change of claimable_amount shows whether one has arrived.
  'POST walletAccountHost/wallet/v1/rebate_claim_apply': { tokens: 'Access', body: { token: chainAddress } },
  'GET walletAccountHost/wallet/v1/rebate_user_token': {
    tokens: 'Access',
    query: page,
    response: allAssumed({
      list: listOf({
        ...token,
        claimable_amount: coinAmount,
        claimed_amount: coinAmount,
        value_usd: optional(usd),
      }),
      ...next,
    }),
  },
  'GET walletAccountHost/wallet/v1/rebate_claim_history': {
    tokens: 'Access',
    query: page,
    response: allAssumed({
      list: listOf({
        claim_id: text,
        ...token,
        amount: coinAmount,
        status: oneOf('pending', 'success', 'reject'),
        create_time: timestampMs,
        tx_hash: optional(anyText),
      }),
      ...next,
    }),
  },
  'GET walletAccountHost/wallet/v1/rebate_history': {
    tokens: 'Access',
    query: { ...page, type: oneOf('rebate', 'cashback') },
    response: allAssumed({
      list: listOf({
        record_id: text,
        ...token,
        amount: coinAmount,
        create_time: timestampMs,
        from_user: optional(anyText),
      }),
      ...next,
    }),
  },
  'GET walletAccountHost/wallet/v1/rebate_rank': {
    tokens: 'Access',
    query: {},
    response: {
      rank_list: listOf(
        allAssumed({ rank: integer, name: anyText, avatar: optional(anyText), amount_usd: usd }),
      ),
    },
  },

  // Sent after a change, with only the changed balance or transaction.
  'SOCKET TRADE_ORDERS/stream#trelm_balance': {
    query: {},
    appMessages: anyFields,
    serverMessages: {
      channel: text,
      data: assumed(allAssumed({ token_address: chainAddress, balance: coinAmount })),
      ...anyFields,
    },
  },
  'SOCKET TRADE_ORDERS/stream#trelm_transaction': {
    query: {},
    appMessages: anyFields,
    serverMessages: { channel: text, data: transaction, ...anyFields },
  },
};

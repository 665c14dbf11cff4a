import {
  type Data,
  defineRecord,
  enumValue,
  flag,
  optionalNested,
  text,
  time,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { address, textOrEmpty, decimal, decimals } from './fields';
import { tokenNameFields } from './tokenNameFields';
import { defineToken, token, tokenFields } from './tokens';

export const HistoryTxStatus = stringEnum('pending', 'cancelling', 'success', 'failed', 'cancelled');
export type HistoryTxStatus = keyof typeof HistoryTxStatus;

export const HistoryTxType = stringEnum('transfer_in', 'transfer_out', 'swap', 'approve');
export type HistoryTxType = keyof typeof HistoryTxType;

// If the server omits a field, `textOrEmpty` and `address` return "", `decimal` "NaN", and `text()` undefined. `defineToken` is
// `defineRecord` for tokens: it also quotes the names of those that imitate ETH or USDT.

export const toWalletInfo = defineRecord({
  address,
  total_usd: decimal,
  today_pnl_usd: decimal,
  /** A percentage: "5" is 5%. */
  today_pnl_percent: decimal,
});

export const toBalance = defineToken({
  ...tokenFields,
  /** In whole tokens. */
  balance: decimal,
  /** In US dollars, like `cost` and `pnl`. */
  value: decimal,
  cost: decimal,
  pnl: decimal,
});
export type WalletBalance = ReturnType<typeof toBalance>;

const toManagedRecord = defineToken({
  token_address: address,
  symbol: tokenNameFields.symbol,
  name: tokenNameFields.name,
  logo: text(),
  decimals,
  hidden: flag(),
});
/** A token in the user's list, shown or hidden. The server names its contract `address`. */
export const toManagedToken = (data: Data) =>
  toManagedRecord({ ...data, token_address: data.token_address ?? data.address });

const toRecord = defineRecord({
  tx_id: textOrEmpty,
  client_order_id: text(),
  tx_type: enumValue(HistoryTxType),
  status: enumValue(HistoryTxStatus),
  /** Transaction hash; `undefined` until the transaction is on the chain. */
  tx_hash: text(),
  wallet_address: address,
  create_time: time(),
  // Only the part that matches `tx_type` is set. Amounts are in whole tokens.
  transfer_in: optionalNested(defineRecord({ token, amount: decimal, from_address: address })),
  transfer_out: optionalNested(defineRecord({ token, amount: decimal, to_address: address })),
  swap: optionalNested(
    defineRecord({
      /** The sold token. `out_token` is the bought one. */
      in_token: token,
      out_token: token,
      in_amount: decimal,
      /** Expected amount, as quoted before the swap. */
      out_amount: decimal,
      /** Received amount, once the swap is on the chain. */
      result_out_amount: text(),
      contract_address: address,
    }),
  ),
  approve: optionalNested(defineRecord({ token, amount: decimal, spender_address: address })),
  gas: optionalNested(
    defineRecord({
      /** In wei per unit of gas, like `priority_fee`. */
      base_fee: decimal,
      priority_fee: decimal,
      gas_limit: decimal,
      eth_usd_price: decimal,
      /** Paid fee, in ETH. */
      fee_amount: decimal,
    }),
  ),
});
/** Parses a transaction. The part that it contains determines its type, as the server may use an unknown name. */
export const toHistoryRecord = (data: Data) => {
  const record = toRecord(data);
  const knownType = Object.values(HistoryTxType).find((kind) => record[kind]);
  return { ...record, tx_type: knownType ?? record.tx_type };
};
/** A transaction of the user's own wallet. */
export type HistoryRecord = ReturnType<typeof toHistoryRecord>;

/** Includes transactions that are being cancelled, as these may still succeed. */
export const isTransactionPending = (status: HistoryRecord['status'] | undefined): boolean =>
  status === 'pending' || status === 'cancelling';

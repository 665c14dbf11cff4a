import { type Data, defineRecord, flag, optionalPart, text, time, word } from '@/network/answer/fields';
import { named } from '@/network/named';
import { coined } from './coined';
import { address, blank, decimal, decimals } from './fields';
import { defineToken, token, tokenFields } from './tokens';

export const HistoryTxStatus = named('pending', 'cancelling', 'success', 'failed', 'cancelled');
export type HistoryTxStatus = keyof typeof HistoryTxStatus;

export const HistoryTxType = named('transfer_in', 'transfer_out', 'swap', 'approve');
export type HistoryTxType = keyof typeof HistoryTxType;

export const toWalletInfo = defineRecord({
  address,
  total_usd: decimal,
  today_pnl_usd: decimal,
  today_pnl_percent: decimal,
});

export const toBalance = defineToken({
  ...tokenFields,
  /** Whole tokens. */
  balance: decimal,
  /** Dollars, as are the next two. */
  value: decimal,
  cost: decimal,
  pnl: decimal,
});
/** A token in the user's wallet. */
export type WalletBalance = ReturnType<typeof toBalance>;

const toManagedRecord = defineToken({
  token_address: address,
  symbol: coined.symbol,
  name: coined.name,
  logo: text(),
  decimals,
  hidden: flag(),
});
/** A token that the user's list shows or hides. The server names its contract `address`. */
export const toManagedToken = (data: Data) =>
  toManagedRecord({ ...data, token_address: data.token_address ?? data.address });

const toRecord = defineRecord({
  tx_id: blank,
  client_order_id: text(),
  tx_type: word(HistoryTxType),
  status: word(HistoryTxStatus),
  /** The chain's own id; none until the chain has the transaction. */
  tx_hash: text(),
  wallet_address: address,
  create_time: time(),
  // Only that of its kind is there. Amounts are whole tokens.
  transfer_in: optionalPart(defineRecord({ token, amount: decimal, from_address: address })),
  transfer_out: optionalPart(defineRecord({ token, amount: decimal, to_address: address })),
  swap: optionalPart(
    defineRecord({
      in_token: token,
      out_token: token,
      in_amount: decimal,
      /** What the quote promised. */
      out_amount: decimal,
      /** What the swap gave, once it is mined. */
      result_out_amount: text(),
      contract_address: address,
    }),
  ),
  approve: optionalPart(defineRecord({ token, amount: decimal, spender_address: address })),
  gas: optionalPart(
    defineRecord({
      /** Wei for a unit of gas, as is the next one. */
      base_fee: decimal,
      priority_fee: decimal,
      gas_limit: decimal,
      eth_usd_price: decimal,
      /** What was paid, in ETH. */
      fee_amount: decimal,
    }),
  ),
});
/** A kind that goes by a new name shows in what is told of it. */
export const toHistoryRecord = (data: Data) => {
  const record = toRecord(data);
  const told = Object.values(HistoryTxType).find((kind) => record[kind]);
  return { ...record, tx_type: told ?? record.tx_type };
};
/** One of the wallet's own transactions. */
export type HistoryRecord = ReturnType<typeof toHistoryRecord>;

/** Whether the chain has yet to decide; one that is being cancelled may still go through. */
export const isWaiting = (status: HistoryRecord['status'] | undefined): boolean =>
  status === 'pending' || status === 'cancelling';

import type { PlainMessageId } from '@/base/texts/translate';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';

/** `done` is the title of completed transactions, `other` that of pending and failed ones, which have moved nothing. */
const titles: Record<HistoryRecord['tx_type'], { done: PlainMessageId; other: PlainMessageId }> = {
  transfer_in: { done: 'onchain_received', other: 'onchain_kind_in' },
  transfer_out: { done: 'onchain_sent', other: 'onchain_kind_out' },
  swap: { done: 'onchain_swapped', other: 'onchain_kind_swap' },
  approve: { done: 'onchain_approved', other: 'onchain_kind_approve' },
  unknown: { done: 'onchain_transaction', other: 'onchain_transaction' },
};
export const historyTitle = ({
  tx_type,
  status,
}: Pick<HistoryRecord, 'status' | 'tx_type'>): PlainMessageId =>
  titles[tx_type][status === 'success' ? 'done' : 'other'];

interface TransactionSummary extends Pick<HistoryRecord, 'status' | 'tx_type'> {
  /** Received, sent, bought or approved token. */
  target?: WalletToken;
  /** Paid token of a swap. */
  source?: WalletToken;
  /** Amount of `target`, in whole tokens. */
  amount?: string;
}

/** Extracts the displayed data of a transaction of any type. */
export const convertHistoryItem = (record: HistoryRecord): TransactionSummary => {
  const { status, tx_type, transfer_in, transfer_out, swap, approve } = record;
  const summary = { status, tx_type };
  if (tx_type === 'transfer_in' && transfer_in)
    return { ...summary, target: transfer_in.token, amount: transfer_in.amount };
  if (tx_type === 'transfer_out' && transfer_out)
    return { ...summary, target: transfer_out.token, amount: transfer_out.amount };
  if (tx_type === 'swap' && swap)
    return {
      ...summary,
      source: swap.in_token,
      target: swap.out_token,
      // The received amount, or the quoted one while the swap is pending.
      amount: swap.result_out_amount ?? swap.out_amount,
    };
  // An approval moves no tokens.
  if (tx_type === 'approve' && approve) return { ...summary, target: approve.token, amount: '0' };
  return summary;
};

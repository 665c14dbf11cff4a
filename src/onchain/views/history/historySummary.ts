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
  /** Received, sent or approved token. */
  target?: WalletToken;
  /** Paid token of a swap. */
  source?: WalletToken;
  /** In whole tokens, of `target` or of the paid token. */
  amount?: string;
  /** Symbol of the token that `amount` belongs to. */
  symbol?: string;
  /** Of `amount`. Empty if no tokens move. */
  sign: '+' | '-' | '';
}

const amountOf = ({ token, amount }: { token: WalletToken; amount: string }) => ({
  target: token,
  amount,
  symbol: token.symbol,
});

/** Extracts the displayed data of a transaction of any type. */
export const convertHistoryItem = (record: HistoryRecord): TransactionSummary => {
  const { status, tx_type, transfer_in, transfer_out, swap, approve } = record;
  const summary = { status, tx_type, sign: '' } as const;
  if (tx_type === 'transfer_in' && transfer_in) return { ...summary, ...amountOf(transfer_in), sign: '+' };
  if (tx_type === 'transfer_out' && transfer_out) return { ...summary, ...amountOf(transfer_out), sign: '-' };
  if (tx_type === 'swap' && swap) {
    const tokens = { source: swap.in_token, target: swap.out_token };
    // Until the swap succeeds, only the paid amount is certain: the quoted one is before taxes of the token's contract.
    if (status !== 'success')
      return { ...summary, ...tokens, amount: swap.in_amount, symbol: swap.in_token.symbol, sign: '-' };
    const receivedAmount = swap.result_out_amount ?? swap.out_amount;
    return { ...summary, ...tokens, amount: receivedAmount, symbol: swap.out_token.symbol, sign: '+' };
  }
  // An approval moves no tokens.
  if (tx_type === 'approve' && approve) return { ...summary, ...amountOf({ ...approve, amount: '0' }) };
  return summary;
};

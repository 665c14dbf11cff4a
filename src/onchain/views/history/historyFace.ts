import type { PlainMessageId } from '@/base/texts/translate';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';

/** Once it is done, and before: what waits or has failed hasn't moved anything. */
const titles: Record<HistoryRecord['tx_type'], { done: PlainMessageId; meant: PlainMessageId }> = {
  transfer_in: { done: 'onchain_received', meant: 'onchain_kind_in' },
  transfer_out: { done: 'onchain_sent', meant: 'onchain_kind_out' },
  swap: { done: 'onchain_swapped', meant: 'onchain_kind_swap' },
  approve: { done: 'onchain_approved', meant: 'onchain_kind_approve' },
  unknown: { done: 'onchain_transaction', meant: 'onchain_transaction' },
};
export const historyTitle = ({
  tx_type,
  status,
}: Pick<HistoryRecord, 'status' | 'tx_type'>): PlainMessageId =>
  titles[tx_type][status === 'success' ? 'done' : 'meant'];

interface HistoryFace extends Pick<HistoryRecord, 'status' | 'tx_type'> {
  /** What came, went, was bought, or may be taken. */
  target?: WalletToken;
  /** What was paid for it. */
  source?: WalletToken;
  /** Of the target, in whole tokens. */
  amount?: string;
}

/** What a row shows of a transaction, whatever its kind. */
export const convertHistoryItem = (record: HistoryRecord): HistoryFace => {
  const { status, tx_type, transfer_in, transfer_out, swap, approve } = record;
  const face = { status, tx_type };
  if (tx_type === 'transfer_in' && transfer_in)
    return { ...face, target: transfer_in.token, amount: transfer_in.amount };
  if (tx_type === 'transfer_out' && transfer_out)
    return { ...face, target: transfer_out.token, amount: transfer_out.amount };
  if (tx_type === 'swap' && swap)
    return {
      ...face,
      source: swap.in_token,
      target: swap.out_token,
      amount: swap.result_out_amount ?? swap.out_amount,
    };
  if (tx_type === 'approve' && approve) return { ...face, target: approve.token, amount: '0' };
  return face;
};

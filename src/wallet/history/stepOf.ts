import { isHeld, isSent } from './recordTexts';
import type { WalletTransaction } from './transaction';

export type StepRecord = Pick<WalletTransaction, 'type' | 'status' | 'statusInner' | 'txId'>;

/** Steps of a deposit: seen, confirmed, credited. Steps of a withdrawal: reviewed, sent, arrived. */
export const stepCount = 3;

/** Step in progress, from 0, or the last one if all are complete. `undefined` if the transaction has failed or was stopped. */
export const stepOf = ({ type, status, statusInner, txId }: StepRecord): number | undefined => {
  if (status === 'complete') return 2;
  if (status === 'reviewing' || isHeld({ type, status })) return 0;
  if (type === 'deposit') {
    // A "confirmed" deposit still waits for blocks. A "processing" one has them, and is being credited.
    if (status === 'confirmed') return 1;
    return status === 'processing' ? 2 : undefined;
  }
  if (isSent({ statusInner, txId })) return 2;
  return status === 'withdrawing' ? 1 : undefined;
};

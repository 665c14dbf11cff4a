import type { WalletTransaction } from '@/wallet/terms';
import { isHeld, isSent } from './recordTexts';

export type StepRecord = Pick<WalletTransaction, 'type' | 'status' | 'statusInner' | 'txId'>;

/** Steps of a deposit: seen, confirmed, credited. Steps of a withdrawal: reviewed, sent, arrived. */
export const stepCount = 3;

/** Step in progress, from 0, or the last one if all are complete. `undefined` if the transaction has failed or was stopped. */
export const stepOf = ({ type, status, statusInner, txId }: StepRecord): number | undefined => {
  if (status === 'complete') return 2;
  if (status === 'reviewing' || isHeld({ type, status })) return 0;
  // A "confirmed" deposit still waits for blocks. A "processing" one has them, and is being credited.
  if (type === 'deposit') return status === 'processing' ? 2 : status === 'confirmed' ? 1 : undefined;
  if (isSent({ statusInner, txId })) return 2;
  return status === 'withdrawing' ? 1 : undefined;
};

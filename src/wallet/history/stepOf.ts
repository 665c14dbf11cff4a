import { type WalletTransaction, WithdrawRecordStatus } from '@/wallet/terms';
import { isUnderReview } from './recordTexts';

export type StepRecord = Pick<WalletTransaction, 'type' | 'status' | 'statusInner'>;

/** Number of steps of a deposit or withdrawal. */
export const stepCount = 3;

/** Current step, from 0; `undefined` if the transaction has failed or was stopped. */
export const stepOf = ({ type, status, statusInner }: StepRecord): number | undefined => {
  if (status === 'complete') return 2;
  if (status === 'reviewing' || isUnderReview({ type, status })) return 0;
  // A "confirmed" deposit still waits for blocks. A "processing" one has them, and is being credited.
  if (type === 'deposit') return status === 'processing' ? 2 : status === 'confirmed' ? 1 : undefined;
  if (statusInner === WithdrawRecordStatus.REMITTED) return 2;
  return status === 'withdrawing' ? 1 : undefined;
};

import { type WalletTransaction, WithdrawRecordStatus } from '@/wallet/terms';
import { isHeldBack } from './recordTexts';

export type StepRecord = Pick<WalletTransaction, 'type' | 'status' | 'statusInner'>;

/** How many steps a deposit or a withdrawal takes. */
export const stepCount = 3;

/** The step that is being taken, from 0. What has failed or stopped is on none. */
export const stepOf = ({ type, status, statusInner }: StepRecord): number | undefined => {
  if (status === 'complete') return 2;
  if (status === 'reviewing' || isHeldBack({ type, status })) return 0;
  if (type === 'deposit') return status === 'processing' ? 2 : status === 'confirmed' ? 1 : undefined;
  if (statusInner === WithdrawRecordStatus.REMITTED) return 2;
  return status === 'withdrawing' ? 1 : undefined;
};

import { defaultIfEmpty, firstValueFrom } from 'rxjs';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import type { ChosenFees } from '@/onchain/operations/choices';
import { gasLimitOf } from '@/onchain/operations/fees';
import { type GasFees, GAS_LIMIT_FOR_CANCEL } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { WalletOperationFeeSheet } from './WalletOperationFeeSheet';

const selectFees = (opType: 'speedUp' | 'cancel', replacedFees: GasFees | undefined, gasLimit: string) =>
  showQuestion<ChosenFees>(presentInSheet(), ({ answer, close }) => (
    <WalletOperationFeeSheet
      {...{ opType, replacedFees, gasLimit }}
      onConfirmPress={answer}
      onCancelPress={close}
    />
  ));

/** Replaces a pending transaction by one with higher fees, or cancels it. Returns whether the request was accepted. */
export const replaceTransaction = async (
  opType: 'speedUp' | 'cancel',
  record: HistoryRecord,
): Promise<boolean> => {
  // Only for displaying the fee. The request doesn't contain it.
  const gasLimit = opType === 'cancel' ? GAS_LIMIT_FOR_CANCEL : gasLimitOf(record);
  const fees = await firstValueFrom(selectFees(opType, record.gas, gasLimit).pipe(defaultIfEmpty(undefined)));
  if (!fees) return false;
  const { status } = await runOperation(opType, { record, fees });
  return status === 'accepted';
};

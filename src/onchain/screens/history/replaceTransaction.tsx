import { defaultIfEmpty, firstValueFrom } from 'rxjs';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { isKnownNumber } from '@/onchain/amounts';
import type { ChosenFees } from '@/onchain/operations/choices';
import { type GasFees, GAS_LIMIT_FOR_CANCEL } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import { WalletOperationFeeSheet } from './WalletOperationFeeSheet';

const selectFees = (opType: 'speedUp' | 'cancel', replacedFees: GasFees | undefined, gasLimit: string) =>
  showQuestion<ChosenFees>(presentInSheet(), ({ answer, leave }) => (
    <WalletOperationFeeSheet
      {...{ opType, replacedFees, gasLimit }}
      onConfirmPress={(fees) => answer(fees)()}
      onCancelPress={leave}
    />
  ));

/** Replaces a pending transaction by one with higher fees, or cancels it. Returns whether the request was accepted. */
export const replaceTransaction = async (
  opType: 'speedUp' | 'cancel',
  record: HistoryRecord,
): Promise<boolean> => {
  const limit = record.gas?.gas_limit;
  // Only for displaying the fee. The request doesn't contain it.
  const gasLimit = opType === 'cancel' || !isKnownNumber(limit) ? GAS_LIMIT_FOR_CANCEL : String(limit);
  const fees = await firstValueFrom(selectFees(opType, record.gas, gasLimit).pipe(defaultIfEmpty(undefined)));
  if (!fees) return false;
  const { status } = await runOperation(opType, { record, fees });
  return status === 'accepted';
};

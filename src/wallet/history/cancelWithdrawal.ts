import { firstValueFrom, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toOptionalText } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { DWRecordStatus, type WalletTransaction } from './transaction';

const messageStart = '"message":"';

/** Extracts the message from an error text that contains a JSON response. Returns other texts unchanged. */
const parseErrorMsg = (text: string): string => {
  const start = text.indexOf(messageStart) + messageStart.length;
  const end = text.indexOf('"', start);
  return start < messageStart.length || end < 0 ? text : text.slice(start, end);
};

const errorTexts = {
  TAPI_WALLET_INVALID_OPERATION: 'tapi_wallet_invalid_operation',
  TAPI_WALLET_RECORD_NOT_EXIST: 'tapi_wallet_record_not_exist',
  TAPI_WALLET_PARAMETER_ERROR: 'tapi_wallet_param_error_withdraw',
} as const;

const getFormatErrorMsg = (text: string): string => {
  const textId = Object.entries(errorTexts).find(([name]) => text.includes(name))?.[1];
  return textId ? $st(textId) : parseErrorMsg(text);
};

type WithdrawalReference = Pick<WalletTransaction, 'id' | 'timestamp'>;

/** Whether the record of the withdrawal has the status "canceled". */
const isCancelled = ({ id, timestamp }: WithdrawalReference): Observable<boolean> =>
  new AssetAPIImpl()
    // An empty text requests the withdrawals of all coins.
    .fetchDepositWithdrawHistoryV2('', 'withdraw', timestamp)
    .pipe(map((records) => records.find((record) => record.id === id)?.status === DWRecordStatus.canceled));

const failureText = (outcome: ChangeOutcome): string => {
  // The request was accepted, but the record isn't cancelled yet.
  if (outcome.status === 'accepted') return $st('withdraw_cancel_asked');
  if (outcome.status !== 'rejected') return $st('change_unknown');
  const message = isRecord(outcome.error) ? (toOptionalText(outcome.error.message) ?? '') : '';
  return $st('withdraw_cancel_failed', { reason: getFormatErrorMsg(message) });
};

/**
 * Cancels a withdrawal after the user confirms it. Its record decides whether this succeeded, whatever the response.
 * `completion` receives the error text, or "" on success. It isn't called if the user declines.
 */
const cancelWithdraw = async (
  { id, timestamp }: WithdrawalReference,
  confirm: Observable<boolean>,
  completion: (isCancelledNow: boolean, text: string) => void,
) => {
  if (!id) return;
  const finish = async (outcome: ChangeOutcome) => {
    if (outcome.status === 'stopped') return;
    RefreshBalancesFull();
    void queries.refresh(['wallet', 'records', 'withdraw']);
    const isCancelledNow = await firstValueFrom(isCancelled({ id, timestamp })).catch(() => false);
    completion(isCancelledNow, isCancelledNow ? '' : failureText(outcome));
  };
  await change({
    lockKey: `withdrawal/${id}`,
    kind: 'wallet.cancelWithdrawal',
    choice: { id, timestamp },
    precondition: noPrecondition('cancels the withdrawal unless it has already left'),
    steps: async (choice, { askUser, send }) => {
      await askUser(confirm);
      return send(
        () => AssetAPILib.withdrawCancel(choice.id),
        // Called if the response is lost. `undefined` means "not cancelled so far"; false would count as a success.
        () => isCancelled(choice).pipe(map((isCancelledNow) => isCancelledNow || undefined)),
      );
    },
    onOutcome: (outcome) => void finish(outcome),
  });
};

export const DWOrderUtils = { parseErrorMsg, getFormatErrorMsg, cancelWithdraw };

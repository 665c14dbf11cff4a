import { throwError } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { showExplanation } from '@/component/alert/showExplanation';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { type Announcement, bankDeposits, createOrder, findBankDeposit } from '@/wallet/fiat/bankTransfers';
import { amountText } from '@/wallet/withdrawal/amount';

/** Only one announcement runs at a time. */
export const announcementLockKey = 'bank/transfer';

/** Error codes of the payment company: the amount is above or below the user's limits, or was already announced. */
const limitErrorCode = -4001;
const duplicateErrorCode = -4002;

const confirm = (content: string) =>
  AlertOb({ title: $st('sepa_calc_tips_title'), content, okText: $st('button_confirm') });

/**
 * Announces a bank transfer to the payment company. The user sends the money afterwards, at the bank. A second transfer of the
 * same amount needs an extra confirmation.
 */
export const announceTransfer = (announcement: Announcement) =>
  change({
    lockKey: announcementLockKey,
    kind: 'wallet.announce',
    choice: announcement,
    precondition: noPrecondition('announces the typed amount'),
    steps: async (choice, { askUser, send }) => {
      const amount = amountText(choice.amount);
      await askUser(confirm($st('sepa_transfer_order_amount_confirm', { amount, coin: choice.coin })));
      const deposit = await send(
        // `isConfirmed`: the user wants another transfer of the same amount.
        (id, isConfirmed) => createOrder(choice, isConfirmed === true, id),
        (sentRequest) => findBankDeposit(choice, sentRequest),
        {
          // After a confirmation, the request is repeated with `isConfirmed`.
          answerTo: (rejection) =>
            isRecord(rejection) && rejection.code === duplicateErrorCode
              ? confirm($st('sepa_transfer_order_confirm'))
              : throwError(() => rejection),
          createsRecord: true,
        },
      );
      if (deposit.status === 'failed') throw new Error($st('bank_transfer_state_failed'));
      return deposit;
    },
    onOutcome: (outcome) => {
      void queries.refresh(bankDeposits(announcement.company).key);
      if (outcome.status === 'rejected' && isRecord(outcome.error) && outcome.error.code === limitErrorCode)
        showExplanation({
          title: $st('sepa_calc_tips_title'),
          content: $st('sepa_transfer_order_limit_error'),
        });
      else reportOutcome($st('bank_transfer_announced'))(outcome);
    },
  });

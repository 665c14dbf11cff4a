import { throwError } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { showExplanation } from '@/component/alert/showExplanation';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { type Announcement, bankDeposits, createOrder, findBankDeposit } from '@/wallet/fiat/bankTransfers';
import { amountText } from '@/wallet/withdrawal/amount';

/** Only one announcement runs at a time. */
export const announcementLockKey = 'bank/transfer';

const limitErrorCode = -4001;
const duplicateErrorCode = -4002;

const confirm = (content: string) =>
  AlertOb({ title: $st('sepa_calc_tips_title'), content, okText: $st('button_confirm') });

/** Announces a transfer to the payment company. Another one of the same amount needs an extra confirmation. */
export const announceTransfer = (announcement: Announcement) =>
  change({
    lockKey: announcementLockKey,
    what: 'wallet.announce',
    choice: announcement,
    basis: reliesOnNothing('announces the typed amount'),
    steps: async (choice, { ask, send }) => {
      const amount = amountText(choice.amount);
      await ask(confirm($st('sepa_transfer_order_amount_confirm', { amount, coin: choice.coin })));
      const deposit = await send(
        (id, isConfirmed) => createOrder(choice, isConfirmed === true, id),
        (sent) => findBankDeposit(choice, sent),
        {
          answerTo: (refusal) =>
            isRecord(refusal) && refusal.code === duplicateErrorCode
              ? confirm($st('sepa_transfer_order_confirm'))
              : throwError(() => refusal),
          createsRecord: true,
        },
      );
      if (deposit.status === 'failed') throw new Error($st('bank_transfer_state_failed'));
      return deposit;
    },
    tell: (end) => {
      void queries.refresh(bankDeposits(announcement.company).key);
      if (end.end === 'refused' && isRecord(end.error) && end.error.code === limitErrorCode)
        showExplanation({
          title: $st('sepa_calc_tips_title'),
          content: $st('sepa_transfer_order_limit_error'),
        });
      else reportOutcome($st('bank_transfer_announced'))(end);
    },
  });

import { recoveryActionOf } from '@/base/error/rejectionTexts';
import { navigate } from '@/base/route/navigation';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { queries } from '@/network/query/queries';
import { getWithdrawEndDesc } from '@/wallet/history/recordTexts';
import { getCurrencyDisplayName } from '@/wallet/withdrawal/amount';
import { receiverText } from '@/wallet/withdrawal/receivers';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import type { SentWithdrawal, Withdrawal } from '@/wallet/withdrawal/withdrawal';

/** The withdrawal was rejected by the exchange, or the coins were returned. */
export class WithdrawalRejectedError extends Error {
  constructor(readonly record: SentWithdrawal) {
    super();
  }
}

interface Outcome {
  title: string;
  text: string;
  /** Offers to open the history, which contains the withdrawal unless it never reached the exchange. */
  hasHistory: boolean;
}

/** Leaves out the status: after a lost response, the coins may already have been sent. */
const acceptedText = ({ coin, amount, receiver }: Withdrawal) =>
  receiver
    ? `${$st('withdraw_receiver')}: ${receiverText(receiver)}`
    : $num(amount, { coin: getCurrencyDisplayName(coin) });

const outcomeOf = (changeOutcome: ChangeOutcome, withdrawal: Withdrawal): Outcome | undefined => {
  const { coin, amount, receiver } = withdrawal;
  const name = getCurrencyDisplayName(coin);
  const sum = { amount: $num(amount, { of: name }), coin: name };
  switch (changeOutcome.status) {
    case 'accepted':
      return {
        title: receiver ? $st('withdraw_sending', sum) : $st('withdraw_submitted_title'),
        // `isEarlier`: nothing was sent, as an earlier, equal withdrawal had succeeded, although its response was lost.
        text: changeOutcome.isEarlier ? $st('change_earlier') : acceptedText(withdrawal),
        hasHistory: true,
      };
    case 'unknown':
      return {
        title: $st('withdraw_unknown_title'),
        text: $st('withdraw_unknown_text', sum),
        hasHistory: true,
      };
    case 'rejected':
      if (changeOutcome.error instanceof WithdrawalRejectedError)
        return {
          title: $st('withdraw_refused_title'),
          text: getWithdrawEndDesc(changeOutcome.error.record, $st) ?? $st('withdraw_reject_unknown'),
          hasHistory: true,
        };
      return {
        // Doesn't say that nothing was sent: an earlier request without a response can still arrive.
        title: $st('withdraw_attempt_failed'),
        text: rejectionText(changeOutcome.error, $st),
        hasHistory: false,
      };
    case 'stopped':
      return undefined;
  }
};

const OutcomeSheet = ({
  title,
  text,
  hasHistory,
  onClose,
  onHistory,
}: Outcome & { onClose: () => void; onHistory: () => void }) => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={title}
      content={text}
      cancelButton={hasHistory ? st('word_done') : undefined}
      onCancel={onClose}
      confirmButton={st(hasHistory ? 'withdraw_see_history' : 'word_done')}
      onConfirm={hasHistory ? onHistory : onClose}
    />
  );
};

/** Shows the outcome above any page that is open by then. */
export const reportWithdrawalOutcome = (withdrawal: Withdrawal) => (changeOutcome: ChangeOutcome) => {
  const outcome = outcomeOf(changeOutcome, withdrawal);
  if (!outcome) return;
  void queries.refresh(['wallet', 'records', 'withdraw']);
  // Some rejections have an alert with an action that solves the problem.
  const showRecovery = changeOutcome.status === 'rejected' && recoveryActionOf(changeOutcome.error);
  if (showRecovery) return showRecovery(rejectionText(changeOutcome.error, $st));
  showDialog(presentInSheet(), ({ answerWith, close }) => (
    <OutcomeSheet
      {...outcome}
      onClose={close}
      onHistory={answerWith(() => navigate('dwHistory', { type: 'withdraw' }))}
    />
  ));
};

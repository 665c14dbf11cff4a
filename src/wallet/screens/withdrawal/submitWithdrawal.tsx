import { throwError } from 'rxjs';
import { recoveryActionOf } from '@/base/error/rejectionTexts';
import { navigate } from '@/base/route/navigation';
import { $num } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog, showQuestion } from '@/component/alert/showQuestion';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { avatarOrDefault } from '@/network/host/avatarAddress';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { getWithdrawEndDesc } from '@/wallet/history/recordTexts';
import type { WalletCoin } from '@/wallet/terms';
import {
  TravelRuleBeneficiarySheet,
  type TravelRuleReceiver,
} from '@/wallet/views/travelRule/TravelRuleBeneficiarySheet';
import { checkQuantityValid, getCurrencyDisplayName, localizedFieldText } from '@/wallet/withdrawal/amount';
import { receiverText, saveReceiver } from '@/wallet/withdrawal/receivers';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import {
  findWithdrawal,
  hasFailed,
  verifyWithdrawal,
  type SentWithdrawal,
  type Withdrawal,
} from '@/wallet/withdrawal/withdrawal';
import { ConfirmSheet } from './ConfirmSheet';
import { InnerWithdrawReconfirm } from './InnerWithdrawReconfirm';

/** Only one withdrawal runs at a time. */
export const withdrawalLockKey = 'withdrawal';

/** Whether the chain uses memos. Few recipients need none, so the user can still continue without one. */
const checkWithdrawNeedMemo = (coin: WalletCoin): boolean => coin.withdraw_memo === true;
/** The exchange has too little of the coin at present, so withdrawals are delayed. */
const isShortage = (coin: WalletCoin): boolean => coin.noReserve;

/**
 * Protocols, in upper case, of chains that are easily confused with Ethereum: they share its addresses, but many recipients only
 * accept Ethereum.
 */
const confusableChains = new Set(['BEP20', 'HECO']);

interface SheetProps {
  onClose: () => void;
  onConfirm: () => void;
}

const CheckMemoSheet = ({ onClose, onConfirm }: SheetProps) => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('withdraw_memo_missing_title')}
      content={st('withdraw_memo_missing_text')}
      cancelButton={st('button_cancel')}
      onCancel={onClose}
      confirmButton={st('withdraw_memo_missing_go_on')}
      onConfirm={onConfirm}
    />
  );
};

const CheckChainSheet = ({ chain, onClose, onConfirm }: SheetProps & { chain: string }) => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('balance_tip_title')}
      content={st('withdraw_chain_warning_desc', { chain })}
      cancelButton={st('button_cancel')}
      onCancel={onClose}
      confirmButton={st('button_confirm')}
      onConfirm={onConfirm}
    />
  );
};

/** Reloads the coin, as its fee can change while the form is open. */
const reloadCoin = async ({ currency }: WalletCoin): Promise<WalletCoin | undefined> => {
  const rows = await queries.fetch({ ...chainCoins, staleTime: 1000 });
  return rows.find((row) => row.currency === currency);
};

/** Returns an error if the withdrawal is no longer possible with the coin's current limits. -3003: the chain is closed. */
const rejectionOf = ({ coin, amount, receiver }: Withdrawal) => {
  if (!coin.withdraw_enabled) return { code: -3003 };
  // Without the fee, the received amount is unknown.
  if (!receiver && coin.fee === undefined) return new OutdatedError();
  // The check expects typed text, in the user's number format.
  const amountInput = { text: localizedFieldText(amount), coin, isInternal: receiver !== undefined };
  const problem = checkQuantityValid(amountInput, $st);
  return problem === undefined ? undefined : new Error(problem);
};

/**
 * Throws if coin or fee have changed since the confirmation. This includes lower fees: after a lost response, the record may
 * contain only the received amount, which depends on the fee.
 */
const requireUnchanged = async (confirmed: Withdrawal) => {
  const coin = await reloadCoin(confirmed.coin);
  const isSameFee = confirmed.receiver !== undefined || Number(coin?.fee) === Number(confirmed.coin.fee);
  if (!coin || !isSameFee || rejectionOf({ ...confirmed, coin })) throw new OutdatedError();
};

// In these sheets, `answer(value)` returns the handler of a button. Closing a sheet stops the withdrawal.

/** Asks for the recipient's name and exchange. The `receiver` of a withdrawal is another user of this exchange instead. */
const askReceiver = ({ coin, address }: Withdrawal) =>
  showQuestion<TravelRuleReceiver>(presentInSheet(), ({ answer, leave }) => (
    <TravelRuleBeneficiarySheet
      code={coin.currency}
      address={address}
      onConfirm={(receiver) => answer(receiver)()}
      onClose={leave}
    />
  ));

const checkMemo = () =>
  showQuestion<true>(presentInSheet(), ({ answer, leave }) => (
    <CheckMemoSheet onClose={leave} onConfirm={answer(true)} />
  ));

const checkChain = (chain: string) =>
  showQuestion<true>(presentInSheet(), ({ answer, leave }) => (
    <CheckChainSheet chain={chain} onClose={leave} onConfirm={answer(true)} />
  ));

const confirm = ({ coin, address, memo, amount, receiver, beneficiary, exchange }: Withdrawal) =>
  receiver
    ? showQuestion<true>(presentInSheet(), ({ answer, leave }) => (
        <InnerWithdrawReconfirm
          account={{
            avatar: avatarOrDefault(receiver.head_path),
            uid: receiver.uid,
            name: receiver.nickname,
          }}
          coin={{ id: coin.coinName, name: getCurrencyDisplayName(coin), amount }}
          onOk={answer(true)}
          onCancel={leave}
        />
      ))
    : showQuestion<true>(presentInSheet(), ({ answer, leave }) => (
        <ConfirmSheet
          coin={coin}
          address={address}
          memo={memo}
          withdrawAmount={amount}
          beneficiaryExchange={exchange?.vasp_name}
          beneficiaryEnName={beneficiary?.target_name_en}
          beneficiaryLocalName={beneficiary?.target_name_local}
          isShortage={isShortage(coin)}
          onOk={answer(true)}
          onCancel={leave}
        />
      ));

/** The withdrawal was rejected by the exchange, or the coins were returned. */
class WithdrawalRejectedError extends Error {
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
const reportWithdrawalOutcome = (withdrawal: Withdrawal) => (changeOutcome: ChangeOutcome) => {
  const outcome = outcomeOf(changeOutcome, withdrawal);
  if (!outcome) return;
  void queries.refresh(['wallet', 'records', 'withdraw']);
  // Some rejections have an alert with an action that solves the problem.
  const showRecovery = changeOutcome.status === 'rejected' && recoveryActionOf(changeOutcome.error);
  if (showRecovery) return showRecovery(rejectionText(changeOutcome.error, $st));
  showDialog(presentInSheet(), ({ answer, leave }) => (
    <OutcomeSheet
      {...outcome}
      onClose={leave}
      onHistory={answer(() => navigate('dwHistory', { type: 'withdraw' }))}
    />
  ));
};

interface SubmitOptions {
  /** Available balance that the form shows at the tap. Without it, only the server checks the balance. */
  available?: string;
  /** The travel rule requires the recipient's name. */
  mustNameReceiver?: boolean;
}

/**
 * Identifies a retry of the same withdrawal. Leaves out what changes by itself, such as the fee and the recipient's nickname, and
 * the beneficiary, whose name can be entered in different ways.
 */
export const dedupeKeyOf = ({
  coin,
  receiver,
  beneficiary: _beneficiary,
  exchange: _exchange,
  ...withdrawal
}: Withdrawal) => ({ ...withdrawal, coin: coin.currency, receiver: receiver?.uid });

/** Runs all steps of a withdrawal, from the tap to the outcome. */
export const submitWithdrawal = (
  withdrawal: Withdrawal,
  { available = withdrawal.amount, mustNameReceiver = false }: SubmitOptions = {},
) =>
  change({
    lockKey: withdrawalLockKey,
    kind: 'wallet.withdraw',
    choice: withdrawal,
    precondition: noPrecondition(
      'sends the typed amount to the typed address; `requireUnchanged` compares the fee',
    ),
    dedupeBy: dedupeKeyOf,
    steps: async (choice, { askUser, check, isOnlySearching, send }) => {
      const { coin, memo, receiver } = choice;
      await check(() => {
        // -2010: insufficient balance.
        if (new SafeDecimal(choice.amount).greaterThan(available)) throw { code: -2010 };
      });
      // After a rejected check, `send` only looks for an earlier request that has succeeded.
      const needsConfirmation = !isOnlySearching();
      const beneficiaryDetails =
        needsConfirmation && mustNameReceiver ? await askUser(askReceiver(choice)) : undefined;
      if (needsConfirmation && !receiver) {
        if (checkWithdrawNeedMemo(coin) && !memo) await askUser(checkMemo());
        if (confusableChains.has(coin.protocol.toUpperCase())) await askUser(checkChain(coin.protocol));
      }
      // Offline, the coin can't be reloaded, but an earlier withdrawal may still be found.
      const latest = await reloadCoin(coin).catch(() => undefined);
      const finalWithdrawal = { ...choice, ...beneficiaryDetails, coin: latest ?? coin };
      const rejection = rejectionOf(finalWithdrawal);
      if (needsConfirmation && !rejection) {
        await askUser(confirm(finalWithdrawal));
        await check(() => requireUnchanged(finalWithdrawal));
      }
      const sentWithdrawal = await send(
        // `send` first looks for an earlier withdrawal, which may be the reason for the rejection. `verifyWithdrawal` returns the
        // request that `send` then sends.
        (id) => (rejection ? throwError(() => rejection) : verifyWithdrawal(finalWithdrawal, id)),
        (lostRequest) => findWithdrawal(finalWithdrawal, lostRequest),
        { createsRecord: true, startsWithVerification: true },
      );
      if (receiver) void saveReceiver(sentWithdrawal.id, receiver);
      if (hasFailed(sentWithdrawal)) throw new WithdrawalRejectedError(sentWithdrawal);
      return sentWithdrawal;
    },
    onOutcome: reportWithdrawalOutcome(withdrawal),
  });

import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { chainCoins } from '@/wallet/coins/chainCoins';
import { checkQuantityValid, localizedFieldText } from '@/wallet/withdrawal/amount';
import { findWithdrawal } from '@/wallet/withdrawal/findWithdrawal';
import { saveReceiver } from '@/wallet/withdrawal/receivers';
import { hasFailed, verifyWithdrawal, type Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { reportWithdrawalOutcome, WithdrawalRejectedError } from './withdrawalOutcome';
import { askBeneficiary, checkChain, checkMemo, checkWithdrawNeedMemo, confirm } from './withdrawalQuestions';

/** Only one withdrawal runs at a time. */
export const withdrawalLockKey = 'withdrawal';

/**
 * Protocols, in upper case, of chains that are easily confused with Ethereum: they share its addresses, but many receivers only
 * accept Ethereum.
 */
const confusableChains = new Set(['BEP20', 'HECO']);

/** Reloads the coin, as its fee can change while the form is open. */
const reloadCoin = async ({ currency }: ChainCoin): Promise<ChainCoin | undefined> => {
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

interface SubmitOptions {
  /** Available balance that the form shows at the tap. Without it, only the server checks the balance. */
  available?: string;
  /** The travel rule requires the receiver's name and exchange. */
  needsBeneficiary?: boolean;
}

/**
 * Identifies a retry of the same withdrawal. Leaves out what changes by itself, such as the fee and the receiver's nickname, and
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
  { available = withdrawal.amount, needsBeneficiary = false }: SubmitOptions = {},
) =>
  change({
    lockKey: withdrawalLockKey,
    kind: 'wallet.withdraw',
    choice: withdrawal,
    precondition: noPrecondition(
      'sends the typed amount to the typed address; `requireUnchanged` compares the fee',
    ),
    dedupeBy: dedupeKeyOf,
    steps: async (choice, { confirmSending, check, send }) => {
      const { coin, memo, receiver } = choice;
      await check(() => {
        // -2010: insufficient balance.
        if (new SafeDecimal(choice.amount).greaterThan(available)) throw { code: -2010 };
      });
      const beneficiaryDetails = needsBeneficiary
        ? await confirmSending(() => askBeneficiary(choice))
        : undefined;
      if (!receiver) {
        if (checkWithdrawNeedMemo(coin) && !memo) await confirmSending(checkMemo);
        if (confusableChains.has(coin.protocol.toUpperCase()))
          await confirmSending(() => checkChain(coin.protocol));
      }
      // Offline, the coin can't be reloaded, but an earlier withdrawal may still be found.
      const latest = await reloadCoin(coin).catch(() => undefined);
      const finalWithdrawal = { ...choice, ...beneficiaryDetails, coin: latest ?? coin };
      await check(() => {
        const rejection = rejectionOf(finalWithdrawal);
        if (rejection) throw rejection;
      });
      await confirmSending(() => confirm(finalWithdrawal));
      await check(() => requireUnchanged(finalWithdrawal));
      const sentWithdrawal = await send(
        (id) => verifyWithdrawal(finalWithdrawal, id),
        (lostRequest) => findWithdrawal(finalWithdrawal, lostRequest),
        { createsRecord: true, startsWithVerification: true },
      );
      if (receiver) void saveReceiver(sentWithdrawal.id, receiver);
      if (hasFailed(sentWithdrawal)) throw new WithdrawalRejectedError(sentWithdrawal);
      return sentWithdrawal;
    },
    onOutcome: reportWithdrawalOutcome(withdrawal),
  });

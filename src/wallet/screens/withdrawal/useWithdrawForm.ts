import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useTPlusNDays } from '@/wallet/coins/chainCoins';
import { checkQuantityValid, maxWithdrawalOf, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { feeOf, receivedOf } from '@/wallet/withdrawal/fee';
import { useQuotaProblem } from '@/wallet/withdrawal/quotas';
import { useDWCoinBalance, useTPlusNAmount } from '@/wallet/withdrawal/withdrawable';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { useCoinValue } from '@/wallet/worth/coinValue';
import { dedupeKeyOf, withdrawalLockKey } from './submitWithdrawal';
import { type Destination, useDestination } from './useDestination';

/** Splits the balance of a coin: new deposits can be traded at once, but withdrawn only after `heldDays` days ("T+N"). */
const useWithdrawableAmount = (coinName: string) => {
  const heldDays = useTPlusNDays(coinName);
  const tPlusNAmount = useTPlusNAmount(coinName, heldDays);
  const { available, tPlusNLimit } = useDWCoinBalance(coinName, { tPlusNAmount }) ?? {};
  return {
    /** Amount that can be withdrawn now; `undefined` while loading. */
    available,
    /** Amount that is held back since its deposit; `undefined` if there is none. */
    heldBack: Number(tPlusNLimit) > 0 ? tPlusNLimit : undefined,
    heldDays,
  };
};

/** State of the withdrawal form, validated for the selected coin and the current balance. */
export const useWithdrawForm = (
  coin: ChainCoin,
  initialDestination: Partial<Destination>,
  { isBusy }: { isBusy: boolean },
) => {
  const st = useStr();
  const destination = useDestination(coin, initialDestination);
  const { address, memo, receiver, isReceiverPending, isInternal } = destination;
  const [amount, setAmount] = useState('');
  const { available, heldBack, heldDays } = useWithdrawableAmount(coin.coinName);

  // `amount` is the text in the field, `amountValue` the number in it. Undefined if the text is no clear number.
  const amountValue = parseTypedAmount(amount);
  const { dollarsOf, approximateValue } = useCoinValue(coin.coinName);
  const quotaProblemOf = useQuotaProblem();
  const withdrawal = { coin, amount: amountValue ?? '', receiver, address, memo };
  /** The same withdrawal was sent before, and its response was lost. */
  const isUnanswered = useUnanswered(withdrawalLockKey, dedupeKeyOf(withdrawal));
  const amountProblem = () => {
    // During a withdrawal, the balance may already be lower than the amount.
    if (isBusy) return undefined;
    // The unanswered withdrawal may already have reduced balance and quota, so a retry isn't compared with them.
    if (isUnanswered) return checkQuantityValid({ text: amount, coin, isInternal }, st);
    return (
      checkQuantityValid({ text: amount, coin, available, isInternal }, st) ??
      quotaProblemOf(dollarsOf(amountValue ?? 0))
    );
  };

  const problems = { ...destination.problems, amount: amountProblem() };
  const hasProblem = [problems.address, problems.memo, problems.amount].some((text) => text !== undefined);
  const fee = feeOf(coin, isInternal);
  const canSubmit =
    coin.withdraw_enabled &&
    available !== undefined &&
    // Without the fee, the received amount is unknown.
    fee !== undefined &&
    destination.hasDestination &&
    amountValue !== undefined &&
    !hasProblem;
  const completeWithdrawal: Withdrawal | undefined = canSubmit && !isReceiverPending ? withdrawal : undefined;

  return {
    ...destination,
    amount,
    available,
    heldBack,
    heldDays,
    problems,
    /**
     * Everything is entered and valid, but the lookup of a typed receiver can be pending. Enables the button for internal transfers:
     * if the user taps before the receiver is known, the form submits afterwards.
     */
    canSubmit,
    /** The withdrawal to submit; `undefined` until `canSubmit` is true and the receiver is known. */
    completeWithdrawal,
    maxAmount: available === undefined ? undefined : maxWithdrawalOf(available, coin),
    fee,
    /** Keeps its height while there is no amount. */
    valueText: amountValue === undefined ? ' ' : approximateValue(amountValue),
    /** Amount after the fee, if the amount is valid. */
    received:
      amountValue === undefined || problems.amount !== undefined ? undefined : receivedOf(amountValue, fee),
    enterAmount: setAmount,
  };
};
export type WithdrawForm = ReturnType<typeof useWithdrawForm>;

import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { trustIn, useAddressBook } from '@/wallet/addressBook/addressBook';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useTPlusNDays } from '@/wallet/coins/chainCoins';
import { useWithdrawAddressValidCheck } from '@/wallet/withdrawal/address';
import { checkQuantityValid, maxWithdrawalOf, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { feeOf, receivedOf } from '@/wallet/withdrawal/fee';
import { useQuotaProblem } from '@/wallet/withdrawal/quotas';
import {
  useDWCoinBalance as useWithdrawableBalance,
  useTPlusNAmount,
} from '@/wallet/withdrawal/withdrawable';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { useCoinValue } from '@/wallet/worth/coinValue';
import { dedupeKeyOf, withdrawalLockKey } from './submitWithdrawal';
import { useReceiverLookup } from './useReceiverLookup';

export interface Destination {
  address: string;
  memo: string;
  /** Receiver of an internal transfer to another user. '' until it is entered, `undefined` for withdrawals to an address. */
  uid?: string;
}

const emptyDestination: Destination = { address: '', memo: '' };

/**
 * State of the withdrawal form, validated for the selected coin and the current balance. The user enters either an address, or the
 * UID of another user for an internal transfer. The address and memo of that user are then looked up on the server.
 */
export const useWithdrawForm = (
  coin: ChainCoin,
  initialDestination: Partial<Destination>,
  { isBusy }: { isBusy: boolean },
) => {
  const st = useStr();
  const [to, setTo] = useState<Destination>({ ...emptyDestination, ...initialDestination });
  /**
   * After clearing, a form that was opened for an internal transfer expects a receiver again, unless the user has replaced the
   * receiver by an address. All others expect an address.
   */
  const clearedDestination: Destination =
    initialDestination.uid === undefined || to.uid === undefined
      ? emptyDestination
      : { ...emptyDestination, uid: '' };
  const [amount, setAmount] = useState('');
  const { isLoading: areAddressRulesLoading, problemOf } = useWithdrawAddressValidCheck();
  const lookup = useReceiverLookup(coin, to.uid);
  const { data: addressBook } = useAddressBook();
  // New deposits can be traded at once, but withdrawn only after `heldDays` days ("T+N"). `tPlusNAmount` is the part of the balance
  // that can be withdrawn already, and `tPlusNLimit` the part that is held back.
  const heldDays = useTPlusNDays(coin.coinName);
  const tPlusNAmount = useTPlusNAmount(coin.coinName, heldDays);
  const { available, tPlusNLimit } = useWithdrawableBalance(coin.coinName, { tPlusNAmount }) ?? {};

  const isInternal = to.uid !== undefined;
  const { receiver, isPending: isReceiverPending } = lookup;
  const takesMemo = coin.withdraw_memo !== false;
  const typedMemo = takesMemo ? to.memo.trim() : '';
  const [address, memo] = isInternal ? [lookup.address, lookup.memo] : [to.address.trim(), typedMemo];
  const trust = trustIn(addressBook, address, takesMemo ? memo : undefined);

  const receiverProblem = () => {
    if (!lookup.isDone) return undefined;
    if (!receiver) return st(lookup.error ? 'list_load_failed_empty' : 'withdraw_inner_transfer_uid_invalid');
    return trust === 'trusted' ? undefined : st('wallet_refused_trusted');
  };
  const addressProblem = () => {
    if (!address || areAddressRulesLoading) return undefined;
    return problemOf(address, coin) ?? (trust === 'untrusted' ? st('wallet_refused_trusted') : undefined);
  };

  // `amount` is the text in the field, `amountValue` the number in it. Undefined if the text is no clear number.
  const amountValue = parseTypedAmount(amount);
  const { dollarsOf, approximateValue } = useCoinValue(coin.coinName);
  const quotaProblemOf = useQuotaProblem();
  const withdrawal = { coin, amount: amountValue ?? '', receiver, address, memo };
  /** The same withdrawal was sent before, and its response was lost: balance and quota may already be reduced. */
  const isUnanswered = useUnanswered(withdrawalLockKey, dedupeKeyOf(withdrawal));
  const amountProblem = () => {
    // During a withdrawal, the balance may already be lower than the amount.
    if (isBusy) return undefined;
    if (isUnanswered) return checkQuantityValid({ text: amount, coin, isInternal }, st);
    return (
      checkQuantityValid({ text: amount, coin, available, isInternal }, st) ??
      quotaProblemOf(dollarsOf(amountValue ?? 0))
    );
  };

  const hasAddress = !isInternal && address !== '';
  const problems = {
    /** Only trusted addresses are allowed, and this isn't one. The form for the user's on-chain wallet offers to save it. */
    isUntrusted: hasAddress && trust === 'untrusted',
    /** Problem of the address, or of the UID for internal transfers. */
    address: isInternal ? receiverProblem() : addressProblem(),
    memo: hasAddress && trust === 'untrustedMemo' ? st('withdraw_memo_untrusted') : undefined,
    amount: amountProblem(),
  };
  const hasProblem = [problems.address, problems.memo, problems.amount].some((text) => text !== undefined);
  const hasDestination = isInternal
    ? receiver !== undefined || isReceiverPending
    : hasAddress && !areAddressRulesLoading;
  const fee = feeOf(coin, isInternal);
  /** Nothing is wrong so far. The amount can still be missing, and the lookup of a receiver pending. */
  const isReady =
    coin.withdraw_enabled &&
    available !== undefined &&
    // Without the fee, the received amount is unknown.
    fee !== undefined &&
    hasDestination &&
    !hasProblem;
  const completeWithdrawal: Withdrawal | undefined =
    isReady && !isReceiverPending && amountValue !== undefined ? withdrawal : undefined;

  return {
    to,
    amount,
    available,
    /** Part of the balance that is held back since its deposit. */
    heldBack: Number(tPlusNLimit) > 0 ? tPlusNLimit : undefined,
    heldDays,
    receiver,
    problems,
    isInternal,
    /** The chain uses memos. */
    takesMemo,
    /** The receiver of an internal transfer is being entered. Receivers from the address book are shown without a field. */
    isEnteringUid: isInternal && initialDestination.uid !== undefined && !receiver,
    /** Only trusted addresses are allowed. */
    needsTrust: addressBook?.isWhiteListOn === true,
    /** The withdrawal to submit; `undefined` while the form has errors or lacks a value, also during the lookup of the receiver. */
    completeWithdrawal,
    /**
     * Enables the button for internal transfers. Unlike `completeWithdrawal`, it doesn't wait until the typed receiver is looked
     * up: if the user taps before that, the form submits once the receiver is known.
     */
    canSubmit: isReady && amountValue !== undefined,
    isReceiverPending,
    maxAmount: available === undefined ? undefined : maxWithdrawalOf(available, coin),
    fee,
    /** Keeps its height while there is no amount. */
    valueText: amountValue === undefined ? ' ' : approximateValue(amountValue),
    /** Amount after the fee, if the amount is valid. */
    received:
      amountValue === undefined || problems.amount !== undefined ? undefined : receivedOf(amountValue, fee),
    /** Also clears the memo, which belongs to the previous address. */
    enterAddress: (entered: string) => setTo({ ...emptyDestination, address: entered }),
    /** Removes the receiver of an internal transfer, so that another can be entered. */
    leaveReceiver: () => setTo(clearedDestination),
    enterUid: (uid: string) => {
      // Delays the lookup until `lookUpReceiver`, as a partial UID can belong to another user.
      lookup.setTyping(true);
      setTo({ ...emptyDestination, uid });
    },
    lookUpReceiver: () => lookup.setTyping(false),
    enterMemo: (entered: string) => setTo((current) => ({ ...current, memo: entered })),
    /** Enters a receiver from the address book. */
    setDestination: (destination: Destination) => {
      lookup.setTyping(false);
      setTo(destination);
    },
    enterAmount: setAmount,
    /** `keepsDestination`: for withdrawals to the user's on-chain wallet, whose address is fixed. */
    clear: (keepsDestination = false) => {
      if (!keepsDestination) setTo(clearedDestination);
      setAmount('');
    },
  };
};
export type WithdrawForm = ReturnType<typeof useWithdrawForm>;

import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { useQuery } from '@/network/query/useQuery';
import { useAddressBook } from '@/wallet/addressBook/addressBook';
import { getUserDepositAddress } from '@/wallet/addressBook/getUserDepositAddress';
import { useTPlusNDays } from '@/wallet/coins/chainCoins';
import type { WalletCoin } from '@/wallet/terms';
import { useWithdrawAddressValidCheck } from '@/wallet/withdrawal/address';
import { checkQuantityValid, maxWithdrawalOf, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { feeOf, receivedOf } from '@/wallet/withdrawal/fee';
import { useQuotaProblem } from '@/wallet/withdrawal/quotas';
import { useDWCoinBalance, useTPlusNAmount } from '@/wallet/withdrawal/withdrawable';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { useCoinValue } from '@/wallet/worth/coinWorth';
import { normalizeDepositAccount } from './InternalAccountBadge';
import { dedupeKeyOf, withdrawalLockKey } from './submitWithdrawal';

export interface Destination {
  address: string;
  memo: string;
  /** For internal transfers, instead of an address; empty until the recipient is entered. */
  uid?: string;
}

const emptyDestination: Destination = { address: '', memo: '' };

/** Finds the recipient of an internal transfer by user id, with the deposit address to which the coins are sent. */
const receiverQuery = (coin: WalletCoin, uid = '') => ({
  key: ['wallet', 'receiver', coin.currency, uid],
  queryFn: () => getUserDepositAddress(coin.currency, uid),
  enabled: uid !== '',
});

/** State of the withdrawal form, validated for the selected coin and the current balance. */
export const useWithdrawForm = (
  coin: WalletCoin,
  initialDestination: Partial<Destination>,
  { isBusy }: { isBusy: boolean },
) => {
  const st = useStr();
  const [to, setTo] = useState<Destination>({ ...emptyDestination, ...initialDestination });
  /** Destination after clearing the form, which stays internal or external. */
  const initialTo: Destination =
    initialDestination.uid === undefined || to.uid === undefined
      ? emptyDestination
      : { ...emptyDestination, uid: '' };
  const [amount, setAmount] = useState('');
  const [isTypingUid, setTypingUid] = useState(false);
  const { isLoading: isChecking, problemOf } = useWithdrawAddressValidCheck();
  // A partial UID can belong to another user.
  const finishedUid = isTypingUid ? '' : to.uid?.trim();
  const { data: account, isLoading: isLookingUp, error } = useQuery(receiverQuery(coin, finishedUid));
  const { data: addressBook } = useAddressBook();
  const heldDays = useTPlusNDays(coin.coinName);
  const tPlusNAmount = useTPlusNAmount(coin.coinName, heldDays);
  const { available, tPlusNLimit } = useDWCoinBalance(coin.coinName, { tPlusNAmount }) ?? {};

  const isInternal = to.uid !== undefined;
  const isReceiverPending = Boolean(to.uid?.trim()) && (isTypingUid || isLookingUp);
  const receiver =
    finishedUid && account?.address
      ? normalizeDepositAccount(
          { uid: finishedUid, nickname: account.nickname, head_path: account.head_path },
          st('withdraw_inner_transfer_default_name'),
        )
      : undefined;
  const address = isInternal ? (account?.address ?? '') : to.address.trim();
  const takesMemo = coin.withdraw_memo !== false;
  const memo = isInternal ? (account?.tag ?? '') : takesMemo ? to.memo.trim() : '';
  const trustedEntries =
    addressBook?.entries.filter((entry) => entry.isWhite && entry.address === address) ?? [];
  const isTrusted = !addressBook?.isWhiteListOn || trustedEntries.length > 0;
  /** On shared addresses, the memo has to be trusted, too. */
  const isTrustedByMemo =
    !addressBook?.isWhiteListOn || !takesMemo || trustedEntries.some((entry) => entry.memo === memo);
  const addressProblem = () => {
    if (isInternal) {
      if (isLookingUp || !finishedUid) return undefined;
      if (receiver) return isTrusted && isTrustedByMemo ? undefined : st('wallet_refused_trusted');
      return st(error ? 'list_load_failed_empty' : 'withdraw_inner_transfer_uid_invalid');
    }
    if (!address || isChecking) return undefined;
    return problemOf(address, coin) ?? (isTrusted ? undefined : st('wallet_refused_trusted'));
  };
  const amountValue = parseTypedAmount(amount);
  const { dollarsOf, worthText } = useCoinValue(coin.coinName);
  const quotaProblemOf = useQuotaProblem();
  const withdrawal = { coin, amount: amountValue ?? '', receiver, address, memo };
  /** The same withdrawal was sent before, and its response was lost: balance and quota may already be reduced. */
  const isUnanswered = useUnanswered(withdrawalLockKey, dedupeKeyOf(withdrawal));
  const problems = {
    /** Only trusted addresses are allowed, and this isn't one. The form for the user's on-chain wallet offers to save it. */
    isUntrusted: !isInternal && address !== '' && !isTrusted,
    address: addressProblem(),
    memo:
      !isInternal && address !== '' && isTrusted && !isTrustedByMemo
        ? st('withdraw_memo_untrusted')
        : undefined,
    // During a withdrawal, the balance may already be lower than the amount.
    amount: isBusy
      ? undefined
      : (checkQuantityValid(
          { text: amount, coin, available: isUnanswered ? undefined : available, isInternal },
          st,
        ) ?? (isUnanswered ? undefined : quotaProblemOf(dollarsOf(amountValue ?? 0)))),
  };
  const fee = feeOf(coin, isInternal);
  const isReady =
    coin.withdraw_enabled &&
    available !== undefined &&
    // Without the fee, the received amount is unknown.
    fee !== undefined &&
    problems.address === undefined &&
    problems.memo === undefined &&
    problems.amount === undefined &&
    (isInternal ? receiver !== undefined || isReceiverPending : address !== '' && !isChecking);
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
    /** Internal transfer whose recipient is entered in the form, not picked from the address book. */
    isToUser: isInternal && initialDestination.uid !== undefined,
    /** Only trusted addresses are allowed. */
    needsTrust: addressBook?.isWhiteListOn === true,
    /** The withdrawal to submit; `undefined` while the form is incomplete or has errors. */
    completeWithdrawal,
    /** Also true before the typed recipient was looked up. */
    canSubmit: isReady && amountValue !== undefined,
    isReceiverPending,
    maxAmount: available === undefined ? undefined : maxWithdrawalOf(available, coin),
    fee,
    /** Keeps its height while there is no amount. */
    valueText: amountValue === undefined ? ' ' : worthText(amountValue),
    /** Amount after the fee, if the amount is valid. */
    received:
      amountValue === undefined || problems.amount !== undefined ? undefined : receivedOf(amountValue, fee),
    /** Also clears the memo, which belongs to the previous address. */
    enterAddress: (entered: string) => setTo({ ...emptyDestination, address: entered }),
    /** Removes the recipient of an internal transfer, so that another can be entered. */
    leaveReceiver: () => setTo(initialTo),
    enterUid: (uid: string) => {
      setTypingUid(true);
      setTo({ ...emptyDestination, uid });
    },
    lookUpReceiver: () => setTypingUid(false),
    enterMemo: (entered: string) => setTo((current) => ({ ...current, memo: entered })),
    /** Enters a recipient from the address book. */
    setDestination: (destination: Destination) => {
      setTypingUid(false);
      setTo(destination);
    },
    enterAmount: setAmount,
    /** `keepsDestination`: for withdrawals to the user's on-chain wallet, whose address is fixed. */
    clear: (keepsDestination = false) => {
      if (!keepsDestination) setTo(initialTo);
      setAmount('');
    },
  };
};
export type WithdrawForm = ReturnType<typeof useWithdrawForm>;

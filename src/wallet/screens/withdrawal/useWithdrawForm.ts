import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { useQuery } from '@/network/query/useQuery';
import { useAddressBook } from '@/wallet/addressBook/addressBook';
import { getUserDepositAddress } from '@/wallet/addressBook/getUserDepositAddress';
import type { WalletCoin } from '@/wallet/terms';
import { useWithdrawAddressValidCheck } from '@/wallet/withdrawal/address';
import { checkQuantityValid, mostOf, readAmount } from '@/wallet/withdrawal/amount';
import { feeOf, receivedOf } from '@/wallet/withdrawal/fee';
import { useQuotaProblem } from '@/wallet/withdrawal/quotas';
import { useDWCoinBalance } from '@/wallet/withdrawal/withdrawable';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';
import { useCoinWorth } from '@/wallet/worth/coinWorth';
import { normalizeDepositAccount } from './InternalAccountBadge';
import { dedupeKeyOf, withdrawalLockKey } from './submitWithdrawal';

export interface Destination {
  address: string;
  memo: string;
  /** Another user of the exchange, in place of an address; empty until they are named. */
  uid?: string;
}

const nowhere: Destination = { address: '', memo: '' };

const receiverOf = (coin: WalletCoin, uid = '') => ({
  key: ['wallet', 'receiver', coin.currency, uid],
  ask: () => getUserDepositAddress(coin.currency, uid),
  enabled: uid !== '',
});

/** What has been entered, and what is to be said of it for the chosen coin, chain and balance, as they are now. */
export const useWithdrawForm = (
  coin: WalletCoin,
  start: Partial<Destination>,
  { isBusy }: { isBusy: boolean },
) => {
  const st = useStr();
  const blank: Destination = start.uid === undefined ? nowhere : { ...nowhere, uid: '' };
  const [to, setTo] = useState<Destination>({ ...nowhere, ...start });
  const [amount, setAmount] = useState('');
  const { isLoading: isWaiting, problemOf } = useWithdrawAddressValidCheck();
  const { data: account, isLoading: isLookingUp, error } = useQuery(receiverOf(coin, to.uid));
  const { data: book } = useAddressBook();
  const available = useDWCoinBalance(coin.coinName)?.available;

  const isInternal = to.uid !== undefined;
  const receiver =
    isInternal && account?.address
      ? normalizeDepositAccount(
          { uid: to.uid ?? '', nickname: account.nickname, head_path: account.head_path },
          st('withdraw_inner_transfer_default_name'),
        )
      : undefined;
  const address = isInternal ? (account?.address ?? '') : to.address.trim();
  const takesMemo = coin.withdraw_memo !== false;
  const memo = isInternal ? (account?.tag ?? '') : takesMemo ? to.memo.trim() : '';
  const trusted = book?.entries.filter((entry) => entry.isWhite && entry.address === address) ?? [];
  const isTrusted = !book?.isWhiteListOn || trusted.length > 0;
  /** Many share one address, and are told apart by their memos. */
  const isTrustedByMemo = !book?.isWhiteListOn || !takesMemo || trusted.some((entry) => entry.memo === memo);
  const addressProblem = () => {
    if (isInternal) {
      if (isLookingUp || to.uid === '') return undefined;
      if (receiver) return isTrusted && isTrustedByMemo ? undefined : st('wallet_refused_trusted');
      return st(error ? 'list_load_failed_empty' : 'withdraw_inner_transfer_uid_invalid');
    }
    if (!address || isWaiting) return undefined;
    return problemOf(address, coin) ?? (isTrusted ? undefined : st('wallet_refused_trusted'));
  };
  const sum = readAmount(amount);
  const { dollarsOf, worthText } = useCoinWorth(coin.coinName);
  const quota = useQuotaProblem();
  const filled = { coin, amount: sum ?? '', receiver, address, memo };
  const isUnanswered = useUnanswered(withdrawalLockKey, dedupeKeyOf(filled));
  const problems = {
    /** Coins may only go to addresses that the user trusts, and this isn't one of them yet. */
    isUntrusted: !isInternal && address !== '' && !isTrusted,
    address: addressProblem(),
    memo:
      !isInternal && address !== '' && isTrusted && !isTrustedByMemo
        ? st('withdraw_memo_untrusted')
        : undefined,
    // What is on its way may have left the balance already.
    amount: isBusy
      ? undefined
      : (checkQuantityValid(
          { text: amount, coin, available: isUnanswered ? undefined : available, isInternal },
          st,
        ) ?? (isUnanswered ? undefined : quota(dollarsOf(sum ?? 0)))),
  };
  const fee = feeOf(coin, isInternal);
  const isReady =
    coin.withdraw_enabled &&
    available !== undefined &&
    // Nobody knows what would arrive.
    fee !== undefined &&
    problems.address === undefined &&
    problems.memo === undefined &&
    problems.amount === undefined &&
    (isInternal ? receiver !== undefined : address !== '' && !isWaiting);
  const chosen: Withdrawal | undefined = isReady && sum !== undefined ? filled : undefined;

  return {
    to,
    amount,
    available,
    receiver,
    problems,
    isInternal,
    /** Addresses on this chain may come with a memo. */
    takesMemo,
    /** The user names the receiver here, and not in the address book. */
    isToUser: isInternal && start.uid !== undefined,
    /** Coins may only go to addresses that the user trusts. */
    needsTrust: book?.isWhiteListOn === true,
    /** What would be sent if the user said so now; nothing while something is missing or wrong. */
    chosen,
    most: available === undefined ? undefined : mostOf(available, coin),
    fee,
    worth: worthText(sum ?? 0),
    /** What arrives of a sound amount. */
    received: sum === undefined || problems.amount !== undefined ? undefined : receivedOf(sum, fee),
    /** A new address has nothing to do with the memo of the last one. */
    enterAddress: (entered: string) => setTo({ ...nowhere, address: entered }),
    leaveReceiver: () => setTo(blank),
    enterMemo: (entered: string) => setTo((last) => ({ ...last, memo: entered })),
    goTo: (destination: Destination) => setTo(destination),
    enterAmount: setAmount,
    clear: (keepsPlace = false) => {
      if (!keepsPlace) setTo(blank);
      setAmount('');
    },
  };
};
export type WithdrawForm = ReturnType<typeof useWithdrawForm>;

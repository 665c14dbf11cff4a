import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { trustIn, useAddressBook } from '@/wallet/addressBook/addressBook';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useWithdrawAddressValidCheck } from '@/wallet/withdrawal/address';
import { useReceiverLookup } from './useReceiverLookup';

export interface Destination {
  address: string;
  memo: string;
  /** Receiver of an internal transfer to another user. '' until it is entered, `undefined` for withdrawals to an address. */
  uid?: string;
}

const emptyDestination: Destination = { address: '', memo: '' };

/**
 * Destination of a withdrawal, and its problems. The user enters either an address, or the UID of another user for an internal
 * transfer. The address and memo of that user are then looked up on the server.
 */
export const useDestination = (coin: ChainCoin, initialDestination: Partial<Destination>) => {
  const st = useStr();
  const [to, setTo] = useState<Destination>({ ...emptyDestination, ...initialDestination });
  const { isLoading: areAddressRulesLoading, problemOf } = useWithdrawAddressValidCheck();
  const lookup = useReceiverLookup(coin, to.uid);
  const { data: addressBook } = useAddressBook();

  const isInternal = to.uid !== undefined;
  const wasOpenedForUser = initialDestination.uid !== undefined;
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
  const hasAddress = !isInternal && address !== '';

  return {
    to,
    /** Of the typed address, or of the receiver. */
    address,
    memo,
    receiver,
    /** A UID was entered, but not looked up yet. */
    isReceiverPending,
    isInternal,
    /** An address was entered, or a receiver, whose lookup can be pending. */
    hasDestination: isInternal
      ? receiver !== undefined || isReceiverPending
      : hasAddress && !areAddressRulesLoading,
    problems: {
      /** Only trusted addresses are allowed, and this isn't one. The form for the user's on-chain wallet offers to save it. */
      isUntrusted: hasAddress && trust === 'untrusted',
      /** Problem of the address, or of the UID for internal transfers. */
      address: isInternal ? receiverProblem() : addressProblem(),
      memo: hasAddress && trust === 'untrustedMemo' ? st('withdraw_memo_untrusted') : undefined,
    },
    /** The chain uses memos. */
    takesMemo,
    /** The receiver of an internal transfer is being entered. Receivers from the address book are shown without a field. */
    isEnteringUid: isInternal && wasOpenedForUser && !receiver,
    /** Only trusted addresses are allowed. */
    needsTrust: addressBook?.isWhiteListOn === true,
    /** Also clears the memo, which belongs to the previous address. */
    enterAddress: (entered: string) => setTo({ ...emptyDestination, address: entered }),
    enterMemo: (entered: string) => setTo((current) => ({ ...current, memo: entered })),
    enterUid: (uid: string) => {
      // Delays the lookup until `lookUpReceiver`, as a partial UID can belong to another user.
      lookup.setTyping(true);
      setTo({ ...emptyDestination, uid });
    },
    lookUpReceiver: () => lookup.setTyping(false),
    /** Enters a receiver from the address book. */
    setDestination: (destination: Destination) => {
      lookup.setTyping(false);
      setTo(destination);
    },
    /**
     * Afterwards, the form expects an address. If it was opened for an internal transfer, it expects a UID again, unless the user
     * has replaced the receiver by an address.
     */
    clearDestination: () =>
      setTo(wasOpenedForUser && isInternal ? { ...emptyDestination, uid: '' } : emptyDestination),
  };
};

import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useQuery } from '@/network/query/useQuery';
import { getUserDepositAddress } from '@/wallet/addressBook/getUserDepositAddress';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { normalizeDepositAccount } from './InternalAccountBadge';

/** Finds a user by UID, with the deposit address to which the coins are sent. */
const receiverQuery = (coin: ChainCoin, uid = '') => ({
  key: ['wallet', 'receiver', coin.currency, uid],
  queryFn: () => getUserDepositAddress(coin.currency, uid),
  enabled: uid !== '',
});

/** Looks up the receiver of an internal transfer once the UID is complete. `uid`: `undefined` for withdrawals to an address. */
export const useReceiverLookup = (coin: ChainCoin, uid: string | undefined) => {
  const st = useStr();
  const [isTyping, setTyping] = useState(false);
  // A partial UID can belong to another user.
  const completeUid = isTyping ? '' : uid?.trim();
  const { data: account, isLoading, error } = useQuery(receiverQuery(coin, completeUid));
  const receiver =
    completeUid && account?.address
      ? normalizeDepositAccount(
          { uid: completeUid, nickname: account.nickname, head_path: account.head_path },
          st('withdraw_inner_transfer_default_name'),
        )
      : undefined;
  return {
    receiver,
    address: account?.address ?? '',
    /** The server calls it "tag". */
    memo: account?.tag ?? '',
    error,
    /** The response for a complete UID has arrived, or the request has failed. */
    isDone: Boolean(completeUid) && !isLoading,
    /** A UID was entered, but not looked up yet. */
    isPending: Boolean(uid?.trim()) && (isTyping || isLoading),
    setTyping,
  };
};

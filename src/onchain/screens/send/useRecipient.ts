import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useQuery } from '@/network/query/useQuery';
import { checkAddressValid, readAddress } from '@/onchain/address';
import { earlierAddresses } from '@/onchain/earlierAddresses';
import { checksumAddress } from '@/wallet/address/ethereum';
import { imitatedAddress } from '@/wallet/address/imitatedAddress';
import { useLiveChainCoins } from '@/wallet/coins/chainCoins';
import { useGetCoinAddress } from '@/wallet/coins/useGetCoinAddress';
import { exchangeCoinOf } from './exchangeCoins';

interface RecipientOptions {
  token_address: string;
  /** Sends to the user's account at the exchange, so no address is entered. */
  isToExchange: boolean;
  /** Address of the user's wallet; `undefined` while loading. */
  ownAddress: string | undefined;
  initialAddress: string;
}

/** Recipient of a transfer: the entered address, or the deposit address of the exchange. */
export const useRecipient = ({
  token_address,
  isToExchange,
  ownAddress,
  initialAddress,
}: RecipientOptions) => {
  const st = useStr();
  const [address, setAddress] = useState(initialAddress);
  const coins = useLiveChainCoins(isToExchange);
  const coin = exchangeCoinOf(coins.data, token_address);
  const exchangeAddress = useGetCoinAddress(isToExchange ? coin?.currency : undefined);
  const findAddressError = () => {
    if (isToExchange || !address) return undefined;
    if (readAddress(address) === ownAddress && ownAddress) return st('onchain_address_own');
    return checkAddressValid(address, st, token_address);
  };
  const addressError = findAddressError();
  const findRecipient = () => {
    if (isToExchange) return readAddress(exchangeAddress.address?.address);
    return addressError === undefined ? readAddress(address) : undefined;
  };
  return {
    /** Typed text. */
    address,
    enterAddress: setAddress,
    addressError,
    /** Valid address of the recipient; `undefined` if there is none yet. */
    to: findRecipient(),
    /** The exchange's coin for the token. Only for transfers to the exchange. */
    coin,
    /** The exchange has closed deposits of this token, or its deposit address failed to load. */
    isDepositUnavailable: isToExchange && !coins.isLoading && (!coin || Boolean(exchangeAddress.error)),
    reloadDepositAddress: coin ? exchangeAddress.refetch : coins.refetch,
  };
};

/** Warns of an address that looks like one the user has sent to before, or received from. */
export const useAddressWarning = (
  to: string | undefined,
  { isToExchange }: { isToExchange: boolean },
): string | undefined => {
  const st = useStr();
  const knownAddresses = useQuery({ ...earlierAddresses, enabled: !isToExchange }).data;
  if (isToExchange || to === undefined) return undefined;
  // Also while loading, which takes long if attackers have filled many pages of the history.
  if (!knownAddresses) return st('address_not_compared');
  const imitated = imitatedAddress(to, knownAddresses);
  return imitated && st('address_imitation', { address: checksumAddress(imitated) });
};

import type { ParamsOf } from '@/base/route/params';
import { checksumAddress, isEthereumAddress } from '@/wallet/address/ethereum';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import type { Destination } from './useDestination';

// What the withdrawal form contains when it opens. A `currency` is a coin on one of its chains, such as "USDT_TRC20".

export type WithdrawParams = NonNullable<ParamsOf<'withdraw'>>;

/** Whether the user's on-chain wallet ("Trelm") has opened the page to receive coins. It passes its own address. */
export const isForOwnWallet = ({ isFromTrelm, targetAddress }: WithdrawParams) =>
  isFromTrelm === true && targetAddress !== undefined;

/** First open chain of a coin, or its first one if all are closed. For links and choices that name only the coin. */
export const openChainOf = (rows: readonly ChainCoin[], coin: string) => {
  const coinChains = rows.filter(({ coinName }) => coinName === coin);
  return (coinChains.find(({ withdraw_enabled }) => withdraw_enabled) ?? coinChains[0])?.currency;
};

const defaultCoinOf = (rows: readonly ChainCoin[]) =>
  rows.some(({ coinName }) => coinName === 'USDT') ? 'USDT' : (rows[0]?.coinName ?? '');

export const initialCurrencyOf = (
  rows: readonly ChainCoin[],
  { coin = defaultCoinOf(rows), currency, targetAddress }: WithdrawParams,
) => {
  // The address belongs to this chain, which is kept even if the exchange has removed it: the same address can exist on other
  // chains, so that a replacement would send the coins to the wrong one.
  if (currency && targetAddress) return currency;
  // The page's URL contains the chain that was selected before a reload. It is kept, even if it is closed by now.
  if (rows.some((row) => row.currency === currency)) return currency;
  return openChainOf(rows, coin);
};

/** `selectedCurrency`: the user had to select another one if the exchange has removed the chain of the given address. */
export const initialDestinationOf = (
  params: WithdrawParams,
  selectedCurrency: string | undefined,
): Partial<Destination> => {
  const { isToUser, currency: currencyOfAddress, targetAddress = '', memo = '' } = params;
  if (isToUser) return { uid: '' };
  const isAddressOnOtherChain = currencyOfAddress !== undefined && currencyOfAddress !== selectedCurrency;
  if (isAddressOnOtherChain) return {};
  // Users copy the address with its checksum. Without it, the address wouldn't equal the one that they have saved and trusted.
  const needsChecksum = isForOwnWallet(params) && isEthereumAddress(targetAddress);
  return { address: needsChecksum ? checksumAddress(targetAddress) : targetAddress, memo };
};

import { GAS_COIN } from '@/onchain/records/operations';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

/**
 * Returns the exchange's coin for a token, or undefined if the exchange accepts no deposits of it. Compares contracts, as other
 * tokens can have the same name. `token_address` is in lower case, as in all token records.
 */
export const exchangeCoinOf = (
  coins: readonly ChainCoin[] | undefined,
  token_address: string,
): ChainCoin | undefined =>
  coins?.find(
    ({ protocol, coinName, contract_address, deposit_enabled }) =>
      deposit_enabled &&
      protocol.toUpperCase() === 'ERC20' &&
      // ETH has no contract: the exchange omits the address, and the wallet has `ETH_ADDRESS` instead.
      (contract_address
        ? contract_address.toLowerCase() === token_address
        : coinName === GAS_COIN && token_address === ETH_ADDRESS),
  );

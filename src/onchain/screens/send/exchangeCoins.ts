import { GAS_COIN } from '@/onchain/records/operations';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import type { WalletCoin } from '@/wallet/terms';

/** What the exchange takes of a token: nothing where it knows another contract, whatever that is called. */
export const exchangeCoinOf = (
  coins: readonly WalletCoin[] | undefined,
  token_address: string,
): WalletCoin | undefined =>
  coins?.find(
    ({ protocol, coinName, contract_address, deposit_enabled }) =>
      deposit_enabled &&
      protocol.toUpperCase() === 'ERC20' &&
      (contract_address
        ? contract_address.toLowerCase() === token_address
        : coinName === GAS_COIN && token_address === ETH_ADDRESS),
  );

import {
  type AddressFormat,
  type AddressTypo,
  base58Format,
  bech32Format,
  ethereum,
  ripple,
  solana,
  ton,
} from './addressFormats';

/**
 * Address formats by network, with the allowed first characters or the prefix. On other networks, only the server's rules apply.
 */
const formats: Record<string, readonly AddressFormat[]> = {
  ...Object.fromEntries(
    ['ETH', 'ERC20', 'BEP20', 'HECO', 'ARBITRUM', 'OPTIMISM', 'POLYGON', 'MATIC', 'BASE', 'AVAX'].map(
      (network) => [network, [ethereum]],
    ),
  ),
  TRX: [base58Format('T')],
  TRC20: [base58Format('T')],
  BTC: [base58Format('13'), bech32Format('bc')],
  LTC: [base58Format('LM3'), bech32Format('ltc')],
  DOGE: [base58Format('DA9')],
  SOL: [solana],
  XRP: [ripple],
  TON: [ton],
};

/** Id of the text that explains why coins sent to an address would be lost. */
export type AddressFault = AddressTypo | 'onchain_address_nobody' | 'onchain_address_of_token';

/** Returns the parsed address, the id of its typo, or `undefined` if it has no known format of the network. */
const parseAddress = (text: string, network: string) => {
  for (const parse of formats[network.toUpperCase()] ?? []) {
    const parsed = parse(text);
    if (parsed) return parsed;
  }
  return undefined;
};

/**
 * Returns what is wrong with an address. `undefined` if nothing is, and for unknown formats, which the caller or server checks.
 * `contract` is the contract of the coin that is sent: coins sent to their own contract are lost.
 */
export const addressFault = (text: string, network: string, contract = ''): AddressFault | undefined => {
  const parsed = parseAddress(text, network);
  // A typo, or `undefined` for an unknown format.
  if (typeof parsed !== 'object') return parsed;
  // The account with the number 0 has no owner.
  if (/^0*$/.test(parsed.account)) return 'onchain_address_nobody';
  const token = parseAddress(contract, network);
  return typeof token === 'object' && token.account === parsed.account
    ? 'onchain_address_of_token'
    : undefined;
};

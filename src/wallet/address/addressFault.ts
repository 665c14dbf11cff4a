import { ethereum, type Form, hashed, type Misspelling, prefixed, ripple, solana, ton } from './accountIn';

/** How addresses are written on the networks whose forms we know. On all others the servers' rules alone hold. */
const forms: Record<string, readonly Form[]> = {
  ...Object.fromEntries(
    ['ETH', 'ERC20', 'BEP20', 'HECO', 'ARBITRUM', 'OPTIMISM', 'POLYGON', 'MATIC', 'BASE', 'AVAX'].map(
      (network) => [network, [ethereum]],
    ),
  ),
  TRX: [hashed('T')],
  TRC20: [hashed('T')],
  BTC: [hashed('13'), prefixed('bc')],
  LTC: [hashed('LM3'), prefixed('ltc')],
  DOGE: [hashed('DA9')],
  SOL: [solana],
  XRP: [ripple],
  TON: [ton],
};

/** Why money sent to an address would be lost, by the id of its text. */
export type AddressFault = Misspelling | 'onchain_address_nobody' | 'onchain_address_of_token';

const read = (text: string, network: string) => {
  for (const form of forms[network.toUpperCase()] ?? []) {
    const found = form(text);
    if (found) return found;
  }
  return undefined;
};

/**
 * The one reading of addresses: what is wrong with one, whatever the servers would take. `contract`: that of the coin which
 * is sent, which keeps for good whatever is sent to it.
 */
export const addressFault = (text: string, network: string, contract = ''): AddressFault | undefined => {
  const found = read(text, network);
  if (typeof found !== 'object') return found;
  if (/^0*$/.test(found.account)) return 'onchain_address_nobody';
  const token = read(contract, network);
  return typeof token === 'object' && token.account === found.account
    ? 'onchain_address_of_token'
    : undefined;
};

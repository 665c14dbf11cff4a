import { isEthereumAddress } from './ethereum';

const normalize = (address: string) => (isEthereumAddress(address) ? address.toLowerCase() : address);

/** Begins and ends alike. The first five characters include the prefix of the chain, such as "0x". */
const isSimilar = (one: string, other: string) =>
  one.slice(0, 5) === other.slice(0, 5) && one.slice(-4) === other.slice(-4);

/**
 * Returns the earlier address that another one imitates. Attackers create addresses with the same first and last characters, and
 * send small amounts from them, so that users copy the wrong one from their history.
 */
export const imitatedAddress = (address: string, earlierAddresses: string[]): string | undefined => {
  const entered = normalize(address.trim());
  if (earlierAddresses.some((earlier) => normalize(earlier) === entered)) return undefined;
  return earlierAddresses.find((earlier) => isSimilar(normalize(earlier), entered));
};

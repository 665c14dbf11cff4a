/**
 * Attackers can find addresses that only differ in capitals more easily, and these look alike, too. TON addresses have two
 * spellings: "+" and "/" stand for "-" and "_".
 */
const normalize = (address: string) => address.trim().toLowerCase().replaceAll('+', '-').replaceAll('/', '_');

/** Begins and ends alike. The first five characters include the prefix of the chain, such as "0x". */
const isSimilar = (one: string, other: string) =>
  one.slice(0, 5) === other.slice(0, 5) && one.slice(-4) === other.slice(-4);

/**
 * Returns the earlier address that another one imitates. Attackers create addresses with the same first and last characters. They
 * send small amounts from these, so that users copy the wrong address from their history.
 *
 * `earlierAddresses`: latest first. Of similar ones, the first that was used is the original. A later one may have been used by
 * mistake, or appear in the history because of a counterfeit token. If the original is missing in the list, such an address can be
 * returned instead. So the warning must not say which of the two is genuine.
 */
export const imitatedAddress = (address: string, earlierAddresses: string[]): string | undefined => {
  const entered = normalize(address);
  const original = earlierAddresses.findLast((earlier) => isSimilar(normalize(earlier), entered));
  return original === undefined || normalize(original) === entered ? undefined : original;
};

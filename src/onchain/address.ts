import type { PlainMessageId } from '@/base/texts/translate';
import { addressFault } from '@/wallet/address/addressFault';
import { checksumAddress, isChecksumValid, isEthereumAddress } from '@/wallet/address/ethereum';

/** Parses an address into lower case. Returns `undefined` if the text is no address, or its checksum is wrong. */
export const readAddress = (text: unknown): string | undefined => {
  if (typeof text !== 'string') return undefined;
  const address = text.trim();
  return isEthereumAddress(address) && isChecksumValid(address) ? address.toLowerCase() : undefined;
};

/**
 * Returns an error text if coins can't be sent to an address. `token` is the contract of the sent token: coins sent to their own
 * contract are lost.
 */
export const checkAddressValid = (
  address: string,
  translate: (id: PlainMessageId) => string,
  token?: string,
): string | undefined => {
  const text = address.trim();
  if (!text) return translate('balance_withdraw_address_blank');
  if (text.length < 2) return translate('withdraw_address_invalid_larger');
  if (!/^[A-Za-z0-9]+$/.test(text)) return translate('balance_withdraw_address_error');
  if (!/^0x/i.test(text)) return translate('withdraw_address_invalid_erc20');
  const problem = addressFault(text, 'ERC20', token);
  return problem && translate(problem);
};

/** Shortens addresses where space is limited. */
export const AddressUtils = {
  toDisplayString: (address: string): string => {
    // Always with the checksum's capitals, so that a contract looks the same on all pages.
    const text = isEthereumAddress(address) ? checksumAddress(address) : address;
    // Six digits on both sides: addresses that imitate another one are easily created with fewer in common.
    return text.length > 17 ? `${text.slice(0, 8)}...${text.slice(-6)}` : text;
  },
  toDisplayFirstString: (address: string): string => address.slice(0, 5),
};

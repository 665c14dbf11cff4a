import type { PlainMessageId } from '@/base/texts/translate';
import { addressFault } from '@/wallet/address/addressFault';
import { checksumAddress, hasRightCapitals, isEthereumAddress } from '@/wallet/address/ethereum';

/** An address from outside as the app holds it, in lower case; nothing where a text is none, or is mistyped. */
export const readAddress = (text: unknown): string | undefined => {
  if (typeof text !== 'string') return undefined;
  const address = text.trim();
  return isEthereumAddress(address) && hasRightCapitals(address) ? address.toLowerCase() : undefined;
};

/**
 * Why coins can't go to an address; nothing when they can. `token`: the contract of what is sent, which keeps for good
 * whatever is sent to it.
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
  const fault = addressFault(text, 'ERC20', token);
  return fault && translate(fault);
};

/** How an address is shown where there is little room. */
export const AddressUtils = {
  toDisplayString: (address: string): string => {
    // The same contract never reads differently on two pages.
    const text = isEthereumAddress(address) ? checksumAddress(address) : address;
    return text.length > 11 ? `${text.slice(0, 4)}...${text.slice(-4)}` : text;
  },
  toDisplayFirstString: (address: string): string => address.slice(0, 5),
};

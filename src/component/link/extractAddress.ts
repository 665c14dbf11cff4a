/** Such as "ton://transfer/ADDRESS" and "bitcoin://ADDRESS". */
const withSlashes = /^[a-z][\w+.-]*:\/\/(?:transfer\/)?/i;
/** Such as "ethereum:TOKEN@1/transfer", where the recipient is a parameter. */
const tokenTransfer = /^\w+:(?:pay-)?\w+(?:@\w+)?\/transfer$/i;

/**
 * Reads the payment address from a scanned text such as "bitcoin:ADDRESS?amount=1". Empty if there is none. `keepsPrefix` keeps
 * "bitcoin:", as some coins include such a prefix in their addresses.
 */
export const extractAddress = (text: string, keepsPrefix = false): string => {
  const [target = '', query] = text.trim().split('?');
  if (/^https?:/i.test(target)) return '';
  if (tokenTransfer.test(target)) return new URLSearchParams(query).get('address') ?? '';
  const [address = ''] = target
    .replace(withSlashes, '')
    .replace(/^ethereum:pay-/i, '')
    // Cuts off the chain id, as in "ethereum:ADDRESS@1".
    .split('@');
  // Rejects remaining paths and sentences.
  if (/[\s/]/.test(address)) return '';
  return keepsPrefix ? address : (address.split(':').at(-1) ?? '');
};

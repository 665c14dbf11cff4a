/** "ton://transfer/ADDRESS" and "bitcoin://ADDRESS". */
const withSlashes = /^[a-z][\w+.-]*:\/\/(?:transfer\/)?/i;
/** "ethereum:TOKEN@1/transfer": the token is told first, and who gets it among the parameters. */
const tokenTransfer = /^\w+:(?:pay-)?\w+(?:@\w+)?\/transfer$/i;

/** The payment address in a scanned text: "bitcoin:ADDRESS?amount=1"; empty when there is none. */
export const extractAddress = (text: string, remainColon = false): string => {
  const [target = '', query] = text.trim().split('?');
  if (/^https?:/i.test(target)) return '';
  if (tokenTransfer.test(target)) return new URLSearchParams(query).get('address') ?? '';
  const [address = ''] = target
    .replace(withSlashes, '')
    .replace(/^ethereum:pay-/i, '')
    .split('@');
  // What is left of a path, or of a sentence, is no address.
  if (/[\s/]/.test(address)) return '';
  return remainColon ? address : (address.split(':').at(-1) ?? '');
};

import type { PlainMessageId } from '@/base/texts/translate';

// Expected problems, as text ids.
const zeroAddress = 'onchain_address_nobody';
const mistyped = 'onchain_address_mistyped';
const tokenContract = 'onchain_address_of_token';
const incomplete = 'onchain_address_incomplete';
const wrongFormat = 'withdraw_address_wrong';

// Addresses to check.
const zeros = `0x${'0'.repeat(40)}`;
const usdt = '0xdAC17F958D2ee523a2206206994597C13D831ec7';
const validAddress = '0xfB6916095ca1df60bB79Ce92cE3Ea74c37c5d359';

/** `wrongFormat` is listed separately, as its text contains the coin and the network. */
export type ExpectedProblem = PlainMessageId | typeof wrongFormat;

/** Addresses by coin and network, with the expected error of invalid ones. */
export const addresses: Record<string, [address: string, expectedProblem?: ExpectedProblem][]> = {
  USDT_ERC20: [
    [validAddress],
    // Only addresses in mixed case have a checksum.
    [validAddress.toLowerCase()],
    [`0x${validAddress.slice(2).toUpperCase()}`],
    [validAddress.replace('fB', 'Fb'), mistyped],
    [validAddress.slice(0, -1), incomplete],
    [zeros, zeroAddress],
    [usdt, tokenContract],
    [usdt.toLowerCase(), tokenContract],
  ],
  ETH_ARBITRUM: [[validAddress], [validAddress.replace('d359', 'D359'), mistyped], [zeros, zeroAddress]],
  USDT_TRC20: [
    ['TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT'],
    ['TNXd4YC1QahapTWMfq3CdWshtXC7in5kKt', mistyped],
    // Only addresses with "0x" are recognized as incomplete.
    ['TNXd4YC1QahapTWMfq3CdWshtXC7in5kK', mistyped],
    ['T9yD14Nj9j7xAB4dbGeiX9h8unkKHxuWwb', zeroAddress],
    ['TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t', tokenContract],
    [validAddress, wrongFormat],
  ],
  BTC_BTC: [
    ['1A1zP1eP5QGefi2DMPTfTL5SLmv7DivfNa'],
    ['3J98t1WpEZ73CNmQviecrnyiWrnqRhWNLy'],
    ['bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq'],
    ['bc1p0xlxvlhemja6c4dqv22uapctqupfhlxm9h8z3k2e72q4k9hcz7vqzk5jj0'],
    ['bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdp', mistyped],
    ['1A1zP1eP5QGefi2DMPTfTL5SLmv7DivfNb', mistyped],
    ['TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT', wrongFormat],
  ],
  LTC_LTC: [['LVg2kJoFNg45Nbpy53h7Fe1wKyeXVRhMH9'], ['LVg2kJoFNg45Nbpy53h7Fe1wKyeXVRhMH8', mistyped]],
  DOGE_DOGE: [['DH5yaieqoZN36fDVciNyRueRGvGLR3mr7L'], ['DH5yaieqoZN36fDVciNyRueRGvGLR3mr7M', mistyped]],
  SOL_SOL: [
    ['So11111111111111111111111111111111111111112'],
    // These addresses have no checksum. This one is a byte too short.
    ['BkTVkwiYwvE2mJkMMU7roX5B3W7oZpfVBsdPMkwhMG', mistyped],
    ['1'.repeat(32), zeroAddress],
  ],
  XRP_XRP: [
    ['rHb9CJAWyB4rj91VRWn96DkukG4bwdtyTh'],
    ['rHb9CJAWyB4rj91VRWn96DkukG4bwdtyTb', mistyped],
    ['rrrrrrrrrrrrrrrrrrrrrhoLvTp', zeroAddress],
  ],
  TON_TON: [
    ['UQBa7BCM_B_hiFs9XM753_bl5DILZojkIjuH4Y7o-RyhHevg'],
    ['EQCxE6mUtQJKFnGfaROTKOt1lZbDiiX1kCixRv7Nw2Id_sDs'],
    ['UQBa7BCM_B_hiFs9XM753_bl5DILZojkIjuH4Y7o-RyhHevh', mistyped],
  ],
  // The app doesn't know the format of these addresses: the server rejects invalid ones.
  DOT_DOT: [['1JTMNHpf8MzpJUApNodJ9NKyes7KchKrnXA7xeAYrC78a1PJ'], ['abc', wrongFormat]],
};

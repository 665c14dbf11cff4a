import type { TradingTokens } from '@/network/dependency/TradeDependency';

/** The user's tokens that a request needs. */
export enum AuthType {
  None,
  Access,
  /** Token of the spot account, which bots use, too. */
  Spot,
  /** Token of the futures account. */
  Trader,
  AccessAndSpot,
  AccessAndTrader,
  FullToken,
}

/** `swap_binance` is only sent together with all others. */
type TokenSlot = 'access' | 'spot' | 'swap_binance' | 'trader';

const slots: Record<AuthType, TokenSlot[]> = {
  [AuthType.None]: [],
  [AuthType.Access]: ['access'],
  [AuthType.Spot]: ['spot'],
  [AuthType.Trader]: ['trader'],
  [AuthType.AccessAndSpot]: ['access', 'spot'],
  [AuthType.AccessAndTrader]: ['access', 'trader'],
  [AuthType.FullToken]: ['access', 'spot', 'swap_binance', 'trader'],
};

export const toAuthTokenTypes = (authType: AuthType): TokenSlot[] => slots[authType];

/**
 * Returns the tokens for the "Authorization" header. A single one is sent as it is, several in four fixed places, such as
 * "ACCESS|||TRADER".
 */
export const tokenTextOf = (authType: AuthType, token: TradingTokens): string => {
  const used = toAuthTokenTypes(authType);
  const places: [TokenSlot, string | undefined][] = [
    ['access', token.awsToken],
    ['spot', token.tradingToken],
    ['swap_binance', token.swapToken],
    ['trader', token.traderToken],
  ];
  const texts = places.map(([slot, text]) => (used.includes(slot) && text ? text : ''));
  return used.length > 1 ? texts.join('|') : texts.join('');
};

/** Returns the secret that signs requests with these tokens. */
export const signingSecretOf = (authType: AuthType, token: TradingTokens): string => {
  const used = toAuthTokenTypes(authType);
  if (!used.includes('spot') && used.includes('trader')) return token.traderApiSecret ?? '';
  // `apiSecret` signs all others, including those with both the spot and the futures token.
  return token.apiSecret ?? '';
};

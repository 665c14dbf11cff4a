import type { WalletBalance } from '@/onchain/records/ownWallet';
import { ETH_ADDRESS, type PeriodType, type TokenDetail, type WalletToken } from '@/onchain/records/tokens';

/** The chain's own coin has no contract that could be looked into, and nobody who made it. */
export const hideTokenInfo = (token_address: string): boolean => token_address === ETH_ADDRESS;

/** The change of the price in each period. */
export const changeOf = (token: TokenDetail, period: PeriodType): string =>
  ({ '5m': token.price_5m, '1h': token.price_1h, '6h': token.price_6h, '24h': token.price_24h })[period];

/** The token as pages take it that begin with one from the wallet. What it is worth there, they ask themselves. */
export const convertCoinDetailItemToWalletAccountBalanceItem = (
  token: WalletToken,
  balance: string,
): WalletBalance => {
  const { token_address, symbol, name, logo, decimals, price, price_24h, is_show_alert, hot_level } = token;
  const own = { token_address, symbol, name, logo, decimals, price, price_24h, is_show_alert, hot_level };
  return { ...own, balance, value: 'NaN', cost: 'NaN', pnl: 'NaN' };
};

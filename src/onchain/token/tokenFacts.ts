import type { WalletBalance } from '@/onchain/records/ownWallet';
import { ETH_ADDRESS, type PeriodType, type TokenDetail, type WalletToken } from '@/onchain/records/tokens';

/** ETH has neither a contract nor a creator that could be checked. */
export const hideTokenInfo = (token_address: string): boolean => token_address === ETH_ADDRESS;

/** Price change of a period. */
export const changeOf = (token: TokenDetail, period: PeriodType): string =>
  ({ '5m': token.price_5m, '1h': token.price_1h, '6h': token.price_6h, '24h': token.price_24h })[period];

/** Converts a token for pages that start with a balance from the wallet. They load values and profits themselves. */
export const convertCoinDetailItemToWalletAccountBalanceItem = (
  token: WalletToken,
  balance: string,
): WalletBalance => {
  const { token_address, symbol, name, logo, decimals, price, price_24h, is_show_alert, hot_level } = token;
  const own = { token_address, symbol, name, logo, decimals, price, price_24h, is_show_alert, hot_level };
  return { ...own, balance, value: 'NaN', cost: 'NaN', pnl: 'NaN' };
};

import type { PeriodType } from '@/onchain/records/rankedTokens';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { ETH_ADDRESS } from '@/onchain/records/tokens';

/** ETH has neither a contract nor a creator that could be checked. */
export const hideTokenInfo = (token_address: string): boolean => token_address === ETH_ADDRESS;

/** Price change of a period, in percent. */
export const changeOf = (token: TokenDetail, period: PeriodType): string =>
  ({ '5m': token.price_5m, '1h': token.price_1h, '6h': token.price_6h, '24h': token.price_24h })[period];

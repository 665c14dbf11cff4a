import { forkJoin, from, map } from 'rxjs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { WalletAccountService } from '@/onchain/requests';
import { MAX_SLIPPAGE } from './settings';
import { isEth, type SwapPair } from './swapFacts';

/**
 * Slippage limit in percent that covers the taxes and price changes of both tokens. The server recommends one for each token. With
 * a lower limit, the swap fails and still costs its network fee.
 */
export const recommendedSlippage = ({ in_token, out_token }: Partial<SwapPair>): ServerQuery<string> => {
  const addresses = [in_token, out_token].flatMap((token) =>
    token && !isEth(token) ? token.token_address : [],
  );
  return {
    key: ['recommended_slippage', addresses],
    queryFn: () =>
      forkJoin(
        addresses.map((address) => from(WalletAccountService.getRecommendSlippage(address).queryFn())),
      ).pipe(map((limits) => SafeDecimal.min(SafeDecimal.sum(...limits), MAX_SLIPPAGE).toFixed())),
  };
};

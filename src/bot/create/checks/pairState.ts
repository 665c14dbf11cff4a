import { defaultIfEmpty, forkJoin, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { invalidFormError } from '@/bot/invalidFormError';
import { SymbolStatus } from '@/bot/terms';
import { enableCloseMarketPreset as canWaitForMarket } from '@/market/catalogue/maintenance/closedMarketPreset';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { querySymbolStatus as queryPairState } from './marketQueries';

/**
 * Fails if one of the pairs can't be traded. Pairs of a closed market are accepted if bots of this type can wait until it opens,
 * and rejected without `botType`.
 */
export const checkPairStates = (
  pairs: readonly { base: string; quote: string }[],
  botType?: ExchangeOrderType,
): Observable<true> =>
  forkJoin(pairs.map((pair) => queryPairState(pair))).pipe(
    defaultIfEmpty([]),
    map((states) => {
      const isClosed = pairs.some(
        ({ base, quote }, i) =>
          states[i]?.status !== SymbolStatus.normal &&
          !canWaitForMarket({ symbol: SymbolDataProvider.getSymbol(base, quote), botType }),
      );
      if (isClosed) throw invalidFormError($st('symbol_under_maintenance_cannot_trade'));
      return true;
    }),
  );

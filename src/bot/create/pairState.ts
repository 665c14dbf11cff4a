import { defaultIfEmpty, forkJoin, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { SymbolStatus } from '@/trade_api/botTerms';
import { querySymbolStatus } from '@/trade_api/markets/marketQueries';
import { invalidForm } from '../invalidForm';

const { normal, MaintainedAndForbidden } = SymbolStatus;
/** What a pair under maintenance allows, its page tells before. */
const known: ReadonlySet<number> = new Set([normal, MaintainedAndForbidden]);

/** A step of every creation: it ends with a refusal where nobody knows whether each of its pairs is traded. */
export const checkPairStates = (pairs: readonly { base: string; quote: string }[]): Observable<true> =>
  forkJoin(pairs.map((pair) => querySymbolStatus(pair))).pipe(
    defaultIfEmpty([]),
    map((states) => {
      if (!states.every(({ status }) => known.has(status)))
        throw invalidForm($st('symbol_under_maintenance_cannot_trade'));
      return true;
    }),
  );

import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { SymbolStatus } from '@/trade_api/botTerms';
import { querySymbolStatus } from '@/trade_api/markets/marketQueries';
import { invalidForm } from '../invalidForm';

const { normal, MaintainedAndForbidden } = SymbolStatus;
/** What a pair under maintenance allows, its page tells before. */
const known: ReadonlySet<number> = new Set([normal, MaintainedAndForbidden]);

/** A step of every creation: it ends with a refusal where nobody knows whether the pair is traded. */
export const checkPairState = (pair: { base: string; quote: string }): Observable<true> =>
  querySymbolStatus(pair).pipe(
    map(({ status }) => {
      if (!known.has(status)) throw invalidForm($st('symbol_under_maintenance_cannot_trade'));
      return true;
    }),
  );

import { catchError, defer, map, type Observable, of, switchMap, tap, timeout } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { defineRecord, textList } from '@/network/answer/fields';
import { hosts, question } from '@/network/request/ask';
import { LocalStorage } from '@/network/store/LocalStorage';
import { DeclarationConfirm } from './DeclarationConfirm';

export const DeclarationConfirmCommonKey = 'DECLARATION_CONFIRM_COMMON_KEY';

/** The name under which the servers keep the declaration. */
const declared = 'quotation_innovative_tag';

/** Milliseconds after which the user is asked, whatever the servers know. */
const maxWait = 3000;

const readItems = defineRecord({ items: textList() });

const askServer = (): Observable<boolean> =>
  question(hosts().getUserDisclaimers).pipe(
    timeout(maxWait),
    map((reply) => readItems(reply).items.includes(declared)),
    catchError(() => of(false)),
  );

const askUser = () =>
  ask<boolean>(
    inSheet(['80%']),
    ({ answer, leave }) => <DeclarationConfirm onCancel={leave} onConfirm={answer(true)} />,
    { ifLeft: false },
  );

/**
 * Pairs of the innovation zone are traded by users who have declared once that they know the risks. Gives a check for an
 * order: false when the user declines.
 */
export const useInnovativeSymbolDeclarationConfirm = (key: string) => {
  const userId = useAccountInfoUserId();
  const place = userId && `${userId}-${key}`;
  return (symbol: Pick<ExchangeSymbol, 'tags'>): Observable<boolean> => {
    if (!isInnovativeSymbol(symbol)) return of(true);
    if (!place) return askUser();
    return defer(() => LocalStorage.get(place)).pipe(
      switchMap((stored) => (stored === '1' ? of(true) : askServer())),
      switchMap((isDeclared) => (isDeclared ? of(true) : askUser())),
      tap((isDeclared) => {
        if (isDeclared) LocalStorage.set(place, '1');
      }),
    );
  };
};

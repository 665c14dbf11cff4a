import { catchError, defer, map, type Observable, of, switchMap, tap, timeout } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { LocalStorage } from '@/base/store/LocalStorage';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { defineRecord, textList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { DeclarationConfirm } from './DeclarationConfirm';

/** Key for forms that share one confirmation. */
export const DeclarationConfirmCommonKey = 'DECLARATION_CONFIRM_COMMON_KEY';

/** Name of the declaration on the server. */
const declarationItem = 'quotation_innovative_tag';

/** Milliseconds to wait for the server. After that, the user is asked. */
const maxWait = 3000;

const readItems = defineRecord({ items: textList() });

/** Whether the user has confirmed on the website. Confirmations in the app are only stored on the device. */
const askServer = (): Observable<boolean> =>
  sendQuery(hosts().getUserDisclaimers).pipe(
    timeout(maxWait),
    map((response) => readItems(response).items.includes(declarationItem)),
    catchError(() => of(false)),
  );

const askUser = () =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => <DeclarationConfirm onCancel={close} onConfirm={answerWith(true)} />,
    { answerIfClosed: false },
  );

/**
 * Returns a check for orders. Before trading pairs of the innovation zone, the user has to confirm once that they know the risks.
 * Emits `false` if the user declines. `key`: forms with the same key share the confirmation.
 */
export const useInnovativeSymbolDeclarationConfirm = (key: string) => {
  const userId = useAccountInfoUserId();
  const storageKey = userId && `${userId}-${key}`;
  return (symbol: Pick<ExchangeSymbol, 'tags'>): Observable<boolean> => {
    if (!isInnovativeSymbol(symbol)) return of(true);
    if (!storageKey) return askUser();
    return defer(() => LocalStorage.get(storageKey)).pipe(
      switchMap((stored) => (stored === '1' ? of(true) : askServer())),
      switchMap((isDeclared) => (isDeclared ? of(true) : askUser())),
      tap((isDeclared) => {
        if (isDeclared) LocalStorage.set(storageKey, '1');
      }),
    );
  };
};

import { catchError, forkJoin, map, type Observable, of } from 'rxjs';
import { kindOf } from './kinds';
import { requestSharedBalances } from './sharedBalances';
import type { Card, CardBalance } from './terms';

// The service omits some fields of cards and balances. These functions find the values in other responses.

const sharedCardIds = (type: 'FAMILY' | 'CORPORATE') =>
  requestSharedBalances(type).pipe(
    map((balances) => balances.map(({ card_id }) => card_id)),
    catchError(() => of<string[]>([])),
  );

/** Adds missing kinds: cards in the lists of shared balances are shared ones. */
export const withKinds = (cards: Card[]): Observable<Card[]> => {
  if (!cards.some(({ isTypeMissing }) => isTypeMissing)) return of(cards);
  return forkJoin({ FAMILY: sharedCardIds('FAMILY'), CORPORATE: sharedCardIds('CORPORATE') }).pipe(
    map((shared) =>
      cards.map((card) => {
        if (!card.isTypeMissing) return card;
        const type = (['FAMILY', 'CORPORATE'] as const).find((one) => shared[one].includes(card.card_id));
        return type ? { ...card, card_type: type } : card;
      }),
    ),
  );
};

/** Adds a missing card id if there is only one balance and one card. `requestCards`: loads the cards of the same issuer. */
export const withCardIds = (
  balances: CardBalance[],
  requestCards: () => Observable<Card[]>,
): Observable<CardBalance[]> => {
  const [balance, ...otherBalances] = balances;
  if (!balance || otherBalances.length || balance.card_id) return of(balances);
  return requestCards().pipe(
    map((cards) => cards.filter((card) => kindOf(card).balance === 'own')),
    map(([card, ...otherCards]) =>
      card && !otherCards.length ? [{ ...balance, card_id: card.card_id }] : balances,
    ),
    catchError(() => of(balances)),
  );
};

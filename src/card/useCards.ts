import { useMemo } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { kindOf } from './kinds';
import { payCardApi } from './requests';
import { toSharedBalance } from './sharedBalances';
import { emitStoredFirst } from './storedCards';
import type { Card, CardBalance, CardIssuer } from './terms';

interface Cards {
  /** Cards of both issuers. Undefined until both have loaded. */
  cards?: readonly Card[];
  /** Cards loaded so far, so that a stolen card can be frozen even if the other issuer doesn't respond. */
  loadedCards: readonly Card[];
  /** Errors by issuer. `error` is the first one. */
  errors: Record<CardIssuer, unknown>;
  error: unknown;
  isLoading: boolean;
  refetch: () => Promise<unknown>;
}

/** Milliseconds between updates: a card can also be frozen on another device, or by its issuer. */
const refetchInterval = 15_000;

const cardsOf = (issuer: CardIssuer) => {
  const { key, queryFn } = payCardApi.getCards(issuer);
  return { key, queryFn: () => emitStoredFirst(`cards/${issuer}`, queryFn()), refetchInterval };
};

/** Cards that the user ordered or may use for their owner, including cancelled ones. Empty for guests. */
export const useCards = (): Cards => {
  const enabled = useIsLogin();
  const visa = useQuery({ ...cardsOf('VISA'), enabled });
  const master = useQuery({ ...cardsOf('MASTER'), enabled });
  const loadedCards = useMemo(
    () => (enabled ? [...(visa.data ?? []), ...(master.data ?? [])] : []),
    [enabled, visa.data, master.data],
  );
  return {
    cards: !enabled || (visa.data && master.data) ? loadedCards : undefined,
    loadedCards,
    errors: { VISA: visa.error, MASTER: master.error },
    error: visa.error ?? master.error,
    isLoading: visa.isLoading || master.isLoading,
    refetch: () => Promise.all([visa.refetch(), master.refetch()]),
  };
};

/** One card by its id. Pages use `CardPage` instead, which also shows loading and errors. */
export const useCard = (
  card_id: string | undefined,
): Omit<Cards, 'cards' | 'loadedCards' | 'errors'> & { card?: Card } => {
  const { loadedCards, error, isLoading, refetch } = useCards();
  return { card: loadedCards.find((card) => card.card_id === card_id), error, isLoading, refetch };
};

const balancesOf = (card: Card | undefined): ServerQuery<CardBalance[]> => {
  if (card && kindOf(card).balance === 'shared') {
    const type = card.card_type === 'CORPORATE' ? 'CORPORATE' : 'FAMILY';
    const { key, queryFn } = payCardApi.getSharedBalances(type);
    return { key, queryFn: () => emitStoredFirst(`balances/${type}`, queryFn()) };
  }
  // Without a card, the query is disabled.
  const issuer = card?.issuer ?? 'VISA';
  const { key, queryFn } = payCardApi.getBalances(issuer);
  return { key, queryFn: () => emitStoredFirst(`balances/${issuer}`, queryFn()) };
};

/** Balance of a card. Undefined while loading, and for cards with their own balance that the server doesn't list. */
export const useCardBalance = (card: Card | undefined) => {
  const { data, isLoading, error, refetch } = useQuery({ ...balancesOf(card), enabled: Boolean(card) });
  const listedBalance = data?.find(({ card_id }) => card_id === card?.card_id);
  // The servers list only shared cards with money, so a missing one is empty.
  const isEmpty = data && card && kindOf(card).balance === 'shared';
  const balance = listedBalance ?? (isEmpty ? toSharedBalance({ card_id: card.card_id }) : undefined);
  return { balance, isLoading, error, refetch };
};

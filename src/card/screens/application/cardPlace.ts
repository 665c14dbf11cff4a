import { kinds } from '@/card/kinds';
import type { CardType } from '@/card/terms';

/** Where a card stands: for those who come from the pages on which it was ordered. */
export const cardPlace = (card_id: string) =>
  ({ screen: 'ARBITRAGE', params: { screen: 'CARD', card_id } }) as const;

/** Where it would stand, if it has been ordered. */
export const placeOfKind = (card_type: CardType) =>
  ({ screen: 'ARBITRAGE', params: { screen: 'CARD', card_type: kinds[card_type].tab } }) as const;

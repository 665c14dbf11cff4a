import { kinds } from '@/card/kinds';
import type { CardType } from '@/card/terms';

/** Route to a card, for navigation after it has been ordered. "ARBITRAGE" is the earn tab, which contains the card page. */
export const cardRoute = (card_id: string) =>
  ({ screen: 'ARBITRAGE', params: { screen: 'CARD', card_id } }) as const;

/** Route to the tab in which a card of this type appears, if its id is unknown after a lost response. */
export const cardTabRoute = (card_type: CardType) =>
  ({ screen: 'ARBITRAGE', params: { screen: 'CARD', card_type: kinds[card_type].tab } }) as const;

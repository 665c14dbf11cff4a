import type { Translate } from '@/base/texts/translate';
import { kindOf } from './kinds';
import type { Card } from './terms';

/** Name of a card with its last four digits, the only ones that `card_number` contains. */
export const cardDisplayName = (card: Pick<Card, 'card_type' | 'card_info'>, st: Translate): string =>
  `${st(kindOf(card).name)} •• ${card.card_info.card_number || '--'}`;

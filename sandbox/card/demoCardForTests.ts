// Creates cards for tests.

import { demoUserId } from '../core/demoAccount';
import type { Card, NewCard } from './cards/cards';
import type { openCards } from './forTests';

/** Adds an active card of the demo user. */
export const addDemoCard = (
  { exchange }: Pick<Awaited<ReturnType<typeof openCards>>, 'exchange'>,
  type: NewCard['type'],
  details: Partial<NewCard> = {},
): Card =>
  exchange.cards.add({
    type,
    ownerId: demoUserId,
    holder: 'ADA BYRON',
    phone: '+353851234567',
    ...details,
  });

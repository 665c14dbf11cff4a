// Simulates the card issuers' endpoints for deliveries.

import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { deliveryOf, deliveryToWire, setDeliveryAddress, updateDeliveryState } from './deliveries';

/**
 * Without a `card_id`, the deliveries of all the user's cards are listed. The filter runs on owned
 * cards only, so another user's id gives an empty list, not an error.
 */
export const listDeliveries = ({ world, exchange, userId, query }: RequestContext) => ({
  records: exchange.cards
    .ownedBy(userId)
    .filter(({ id }) => !query.card_id || query.card_id === id)
    .flatMap((card) => {
      // A card without a delivery adds an empty array, which `flatMap` drops.
      const delivery = deliveryOf(world, card);
      return delivery ? [deliveryToWire(card, delivery)] : [];
    }),
});

// "card" is the issuer of Visa cards. Only those are delivered.

export const changeDeliveryAddress = ({ world, exchange, userId, body }: RequestContext) => {
  // Takes `card_id` out, so that only the other fields are passed on as the address.
  const { card_id, ...address } = body;
  return setDeliveryAddress(world, exchange.cards.findOwned(userId, card_id, 'card'), address);
};

export const changeDeliveryState = ({ world, exchange, userId, body }: RequestContext) =>
  updateDeliveryState(world, exchange.cards.findOwned(userId, body.card_id, 'card'), body.action);

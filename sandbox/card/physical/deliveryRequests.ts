import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { addressDelivery, deliveryOf, deliveryToWire, moveDelivery } from './deliveries';

export const answerDeliveries = ({ world, exchange, userId, query }: RequestContext) => ({
  records: exchange.cards
    .ownedBy(userId)
    .filter(({ id }) => !query.card_id || query.card_id === id)
    .flatMap((card) => {
      const delivery = deliveryOf(world, card);
      return delivery ? [deliveryToWire(card, delivery)] : [];
    }),
});

export const changeDeliveryAddress = ({ world, exchange, userId, body }: RequestContext) => {
  const { card_id, ...to } = body;
  return addressDelivery(world, exchange.cards.findOwned(userId, card_id, 'card'), to);
};

export const changeDeliveryState = ({ world, exchange, userId, body }: RequestContext) =>
  moveDelivery(world, exchange.cards.findOwned(userId, body.card_id, 'card'), body.action);

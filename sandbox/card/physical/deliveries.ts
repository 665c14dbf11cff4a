// Simulates the delivery of physical cards.

import { isDeepStrictEqual } from 'node:util';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import type { Card } from '../cards/cards';

const deliveredTypes = new Set<Card['type']>(['NORMAL', 'VIP']);

interface Delivery {
  /** "INIT" until the card is sent. After that, the address can't change. */
  state: 'INIT' | 'WAIT_RECEIVE' | 'RECEIVED';
  /** Address and recipient. */
  to: Record<string, unknown>;
}
const deliveriesIn = oncePerWorld(() => new Map<string, Delivery>());

/** Undefined for cancelled cards, and for types that are not delivered. The first address is the applicant's home. */
export const deliveryOf = (
  world: World,
  { id, type, status, address, holder, phone }: Card,
): Delivery | undefined => {
  if (!deliveredTypes.has(type) || status === 'CANCELLED') return undefined;
  const deliveries = deliveriesIn(world);
  const existing = deliveries.get(id);
  if (existing) return existing;
  const { region = '', city = '', street = '', house_number = '', post_code = '' } = address ?? {};
  const homeAddress = { region, city, street, house_number, post_code };
  const delivery: Delivery = {
    state: 'INIT',
    to: { ...homeAddress, cardholder_name: holder, contact_number: phone },
  };
  deliveries.set(id, delivery);
  return delivery;
};

export const deliveryToWire = (card: Card, { state, to }: Delivery) => ({
  card_id: card.id,
  logistics_status: state,
  ...to,
});

export const isReceived = (world: World, card: Card) => deliveryOf(world, card)?.state === 'RECEIVED';

const requireDelivery = (world: World, card: Card) => {
  const delivery = deliveryOf(world, card);
  if (!delivery) throw new RejectedRequestError(-1, 'this card is not delivered');
  return delivery;
};

/** Changes the address. Once the card is sent, accepts only the same address again. */
export const setDeliveryAddress = (world: World, card: Card, to: Delivery['to']) => {
  const delivery = requireDelivery(world, card);
  if (delivery.state !== 'INIT' && !isDeepStrictEqual(delivery.to, to))
    throw new RejectedRequestError(-1, 'the card is on its way');
  delivery.to = to;
  return deliveryToWire(card, delivery);
};

/** Marks a card as received for the action "RECEIVE", and as sent for "SUBMIT". Repeated requests change nothing. */
export const updateDeliveryState = (world: World, card: Card, action: unknown) => {
  const delivery = requireDelivery(world, card);
  if (action === 'RECEIVE' && delivery.state === 'INIT')
    throw new RejectedRequestError(-1, 'the card was not sent yet');
  if (action === 'RECEIVE') delivery.state = 'RECEIVED';
  else if (delivery.state === 'INIT') delivery.state = 'WAIT_RECEIVE';
  return deliveryToWire(card, delivery);
};

/*
 * Describes two changes of a physical card's delivery: the request to send, the check before it,
 * and the lookup that tells whether the change took effect although its response was lost. The
 * check compares the displayed delivery with a newly loaded one. The lookups request the same list
 * of cards, and emit undefined unless the card's entry shows the change.
 */
import { map } from 'rxjs';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { addressKeys, type DeliveryAddress } from './cardChoices';
import { type CardChanges, cardLockKey, loadLatest } from './changeDescription';
import { type CardKey, payCardApi } from './requests';
import { type Delivery, toDelivery } from './terms';

const findDelivery = (card_id: string, matches: (delivery: Delivery) => boolean) =>
  payCardApi
    .getPhysicalCardList(card_id)
    .queryFn()
    .pipe(
      map((deliveries) => deliveries.find((delivery) => delivery.card_id === card_id && matches(delivery))),
    );

/**
 * Later states count too: an order whose card has already reached RECEIVED is still found.
 */
const isOrdered = ({ logistics_status }: Delivery) => logistics_status !== 'INIT';

/** Fields that the service omits match any address. */
const isAddressedTo = (address: DeliveryAddress, delivery: Delivery) =>
  addressKeys.every((key) => !delivery[key] || delivery[key] === address[key]);

const expectDeliveryUnchanged = ({ card: { card_id }, displayed }: { card: CardKey; displayed: Delivery }) =>
  expectUnchanged({
    displayed,
    load: () =>
      loadLatest(payCardApi.getPhysicalCardList(card_id)).pipe(
        map((deliveries) => {
          // If the list has no entry for the card, the displayed values are used throughout, so no
          // difference is found.
          const latest = deliveries.find((delivery) => delivery.card_id === card_id);
          // The service's record may contain only the address.
          return {
            ...(latest ?? displayed),
            cardholder_name: latest?.cardholder_name || displayed.cardholder_name,
            contact_number: latest?.contact_number || displayed.contact_number,
          };
        }),
      ),
  });

/** Changes of the delivery of a physical card. */
export const deliveryChanges: Pick<CardChanges, 'setAddress' | 'changeDelivery'> = {
  /** Saves the address for the delivery of a physical card. */
  setAddress: {
    lockKey: cardLockKey,
    path: () => 'card/physical/logistic_upsert',
    body: ({ card, address }) => ({ card_id: card.card_id, ...address }),
    precondition: expectDeliveryUnchanged,
    needsScreenLock: () => true,
    parseResponse: toDelivery,
    // Each field sent must be returned exactly. Unlike in `isAddressedTo`, a field that the
    // service omits is a mismatch.
    findAfterLostResponse: ({ card, address }) =>
      findDelivery(card.card_id, (current) =>
        Object.entries(address).every(([name, value]) => current[name as keyof typeof address] === value),
      ),
    successText: 'card_done_address',
  },
  /** Orders the physical card to the saved address, or confirms its arrival. */
  changeDelivery: {
    lockKey: cardLockKey,
    path: () => 'card/physical/change_state',
    body: ({ card, action }) => ({ card_id: card.card_id, action }),
    // The request for an order contains no address, so the service uses its saved one. That must
    // still be the address that the user sees.
    precondition: (choice) =>
      choice.action === 'SUBMIT'
        ? expectDeliveryUnchanged(choice)
        : noPrecondition('confirms that the card has arrived'),
    needsScreenLock: ({ action }) => action === 'SUBMIT',
    hasPermanentResult: true,
    parseResponse: toDelivery,
    findAfterLostResponse: ({ card, action, displayed }) =>
      findDelivery(card.card_id, (current) => {
        if (action === 'RECEIVE') return current.logistics_status === 'RECEIVED';
        return isOrdered(current) && isAddressedTo(displayed, current);
      }),
    successText: 'card_done_delivery',
  },
};

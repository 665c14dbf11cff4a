// Simulates the card issuers' service for ordering and managing cards.

import type { FastifyReply } from 'fastify';
import { uidOf } from '../../account/accounts';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { formatMoney } from '../../exchange/money';
import { authenticatedRoute, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { type IssuerRoute, registerForBothIssuers } from '../bothIssuers';
import { rateOf } from '../earnings/vipTasks';
import { consumeVerification } from '../verifiedRequests';
import { type Card, cardAccountOf, cardCoin, heldAccountOf } from './cards';
import { createCard } from './createCard';
import { cardConfig } from './issuingRules';

const visibleDigits = 4;
/**
 * Takes "5678" from "9999000012345678". Apps get only this part in lists, and the whole number
 * from `secretsOf`.
 */
export const lastDigitsOf = ({ number }: Pick<Card, 'number'>) => number.slice(-visibleDigits);

/**
 * Describes the card as `userId` sees it: for a shared card, `is_owner` is true for one user and
 * false for the other. Fields without a value, such as `share_user_id` of an unshared card, are
 * missing from the JSON.
 */
export const cardToWire = (card: Card, userId: string) => ({
  card_id: card.id,
  card_type: card.type,
  status: card.status,
  card_info: { card_number: lastDigitsOf(card), holder_name: card.holder },
  is_owner: card.ownerId === userId,
  share_user_id: card.sharedWith && uidOf(card.sharedWith),
  // The owner's note on a shared card.
  share_card_tips: card.tips,
  create_at: card.createTime,
  client_order_id: card.clientId,
});

/** `frozen` is held for payments, `apr` is the annual profit rate of the balance as a fraction. */
const balanceOf = (exchange: RequestContext['exchange'], card: Card) => {
  // Money held for a payment still belongs to the card until it settles. With 450 available and 50
  // held, `free` is 450, `frozen` 50 and `assets` 500.
  const { ledger } = exchange;
  const free = ledger.balance(cardAccountOf(card), cardCoin);
  const frozen = ledger.balance(heldAccountOf(card), cardCoin);
  return {
    card_id: card.id,
    coin: cardCoin,
    free: formatMoney(free),
    assets: formatMoney(free + frozen),
    frozen: formatMoney(frozen),
    points: card.points,
    apr: formatMoney(rateOf(exchange, card)),
  };
};

const secretsOf: IssuerRoute = (context, issuer) => {
  const { exchange, userId, body } = context;
  // Comes before the verification is consumed, so a wrong card id doesn't cost the user a
  // verification. `find` also accepts the second user of a shared card.
  const card = exchange.cards.find(userId, body.card_id, issuer);
  consumeVerification(context, 'query_pay_card');
  // A card may have no address. The empty object keeps the destructuring from throwing, and the
  // billing address is then left blank.
  const { street, house_number, post_code, city, region } = card.address ?? {};
  return {
    card_id: card.id,
    card_number: card.number,
    cvv: card.cvv,
    expiry: card.expiry,
    holder_name: card.holder,
    billing_address: card.address ? `${street} ${house_number}, ${post_code} ${city}, ${region}` : '',
  };
};

/** Freezes or unfreezes a card. Only the issuer can change other statuses. */
const changeStatus: IssuerRoute = (context, issuer) => {
  const { exchange, userId, body } = context;
  // Stricter than `secretsOf`: the second user of a shared card can't freeze it.
  const card = exchange.cards.findOwned(userId, body.card_id, issuer);
  // Pending, blocked and cancelled cards stop here, before a verification is spent. Otherwise a
  // user could reactivate a blocked card by "unfreezing" it.
  if (card.status !== 'ACTIVE' && card.status !== 'FROZEN')
    throw new RejectedRequestError(511_003, 'only the issuer can change this card');
  consumeVerification(context, 'update_pay_card_status');
  // `findOwned` returns the stored card itself, so this assignment is the whole update.
  card.status = body.status === 'FROZEN' ? 'FROZEN' : 'ACTIVE';
  return cardToWire(card, userId);
};

export const issuedCardService: Service = {
  hosts: ['straitsXHost'],
  register: (app, world) => {
    app.get(
      '/card/config',
      authenticatedRoute(world, () => cardConfig),
    );
    registerForBothIssuers(app, world, 'get', {
      // Contains the user's own cards and those shared with them, the newest first.
      list: ({ exchange, userId }, issuer) => ({
        list: exchange.cards.usableBy(userId, issuer).map((card) => cardToWire(card, userId)),
      }),
      balance: ({ exchange, userId }, issuer) => ({
        list: exchange.cards
          .usableBy(userId, issuer)
          // Balances of shared cards have their own endpoint.
          .filter(({ sharedWith }) => !sharedWith)
          .map((card) => balanceOf(exchange, card)),
      }),
    });
    // Covers both issuers, as `usableBy` gets none here. Unlike the lists above, it answers with a
    // bare array, and `balance` leaves out held amounts.
    app.get(
      '/share_card/balance',
      authenticatedRoute(world, ({ exchange, userId, query }) =>
        exchange.cards
          .usableBy(userId)
          // "FAMILY" or "CORPORATE": all cards of these types are shared.
          .filter(({ type }) => type === query.share_card_type)
          .map((card) => ({
            card_id: card.id,
            balance: formatMoney(exchange.ledger.balance(cardAccountOf(card), cardCoin)),
          })),
      ),
    );
    registerForBothIssuers(app, world, 'post', {
      // The card is created inside the callback, so `once` decides whether a `client_order_id`
      // still needs one. The issuer is part of the compared data because both paths share this
      // handler.
      create: (context, issuer) =>
        context.exchange.once(context.userId, context.body.client_order_id, { issuer, ...context.body }, () =>
          cardToWire(createCard(context, issuer), context.userId),
        ),
      status: changeStatus,
    });
    // These responses must not be cached.
    app.register((uncached, _options, done) => {
      // Applies only to routes registered on `uncached`. Full card numbers and CVVs must stay
      // within this plugin to get the header.
      uncached.addHook('onSend', async (_request, reply: FastifyReply) => {
        reply.header('cache-control', 'no-store');
      });
      registerForBothIssuers(uncached, world, 'post', { detail: secretsOf });
      done();
    });
  },
};

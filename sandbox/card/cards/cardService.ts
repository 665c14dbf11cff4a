import type { FastifyReply } from 'fastify';
import { uidOf } from '../../account/accounts';
import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { textOf } from '../../exchange/money';
import { type Asked, authenticatedRoute } from '../../exchange/services/authenticatedRoute';
import { answerForBoth, type IssuerAnswer } from '../bothIssuers';
import { rateOf } from '../earnings/vipTasks';
import { spendProof } from '../proofs';
import { type Card, cardCoin, heldPurseOf, purseOf } from './cards';
import { createCard } from './createCard';
import { cardConfig } from './issuingRules';

const shownDigits = 4;
export const lastDigitsOf = ({ number }: Pick<Card, 'number'>) => number.slice(-shownDigits);

export const cardToWire = (card: Card, userId: string) => ({
  card_id: card.id,
  card_type: card.type,
  status: card.status,
  card_info: { card_number: lastDigitsOf(card), holder_name: card.holder },
  is_owner: card.ownerId === userId,
  share_user_id: card.sharedWith && uidOf(card.sharedWith),
  share_card_tips: card.tips,
  create_at: card.createTime,
  client_order_id: card.clientId,
});

const balanceOf = (exchange: Asked['exchange'], card: Card) => {
  const { ledger } = exchange;
  const free = ledger.balance(purseOf(card), cardCoin);
  const frozen = ledger.balance(heldPurseOf(card), cardCoin);
  return {
    card_id: card.id,
    coin: cardCoin,
    free: textOf(free),
    assets: textOf(free + frozen),
    frozen: textOf(frozen),
    points: card.points,
    apr: textOf(rateOf(exchange, card)),
  };
};

const secretsOf: IssuerAnswer = (asked, issuer) => {
  const { exchange, userId, body } = asked;
  const card = exchange.cards.find(userId, body.card_id, issuer);
  spendProof(asked, 'query_pay_card');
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

/** What the issuer has blocked or not made yet is not the owner's to change. */
const changeStatus: IssuerAnswer = (asked, issuer) => {
  const { exchange, userId, body } = asked;
  const card = exchange.cards.findOwned(userId, body.card_id, issuer);
  if (card.status !== 'ACTIVE' && card.status !== 'FROZEN')
    throw new Refusal(511_003, 'only the issuer can change this card');
  spendProof(asked, 'update_pay_card_status');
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
    answerForBoth(app, world, 'get', {
      list: ({ exchange, userId }, issuer) => ({
        list: exchange.cards.usableBy(userId, issuer).map((card) => cardToWire(card, userId)),
      }),
      balance: ({ exchange, userId }, issuer) => ({
        list: exchange.cards
          .usableBy(userId, issuer)
          .filter(({ sharedWith }) => !sharedWith)
          .map((card) => balanceOf(exchange, card)),
      }),
    });
    app.get(
      '/share_card/balance',
      authenticatedRoute(world, ({ exchange, userId, query }) =>
        exchange.cards
          .usableBy(userId)
          .filter(({ type }) => type === query.share_card_type)
          .map((card) => ({
            card_id: card.id,
            balance: textOf(exchange.ledger.balance(purseOf(card), cardCoin)),
          })),
      ),
    );
    answerForBoth(app, world, 'post', {
      create: (asked, issuer) =>
        asked.exchange.once(asked.userId, asked.body.client_order_id, { issuer, ...asked.body }, () =>
          cardToWire(createCard(asked, issuer), asked.userId),
        ),
      status: changeStatus,
    });
    // Nobody on the way keeps these answers.
    app.register((secret, _options, done) => {
      secret.addHook('onSend', async (_request, reply: FastifyReply) => {
        reply.header('cache-control', 'no-store');
      });
      answerForBoth(secret, world, 'post', { detail: secretsOf });
      done();
    });
  },
};

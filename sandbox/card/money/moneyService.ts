// Simulates the card issuers' service for transfers and limits.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Service } from '../../core/service';
import { formatMoney, moneyToNumber } from '../../exchange/money';
import { authenticatedRoute } from '../../exchange/services/authenticatedRoute';
import { jsonObjectsIn } from '../../market/wire';
import { type IssuerRoute, registerForBothIssuers } from '../bothIssuers';
import { type Card, cardCoin, highestLimitsOf, type TopUp } from '../cards/cards';
import { recordPage } from '../recordPage';
import { consumeVerification } from '../verifiedRequests';
import { readAmount, type Transfer } from './cardMoney';

/**
 * Takes out the fields that are renamed or must not be sent as they are: `card` is the whole card
 * object, and `amount` is a bigint, which JSON can't represent. The rest passes through, such as
 * `id`, `direction` and `status`. Automatic top-ups have no `clientId`, so their `client_order_id`
 * is undefined.
 */
const toWire = ({ card, source, time, clientId, isAuto, amount, ...transfer }: Transfer) => ({
  ...transfer,
  card_id: card.id,
  coin: cardCoin,
  amount: formatMoney(amount),
  product_id: source.id,
  product_name: source.name,
  is_auto: isAuto,
  create_at: time,
  client_order_id: clientId,
});

/**
 * Guards transfers to a card. Frozen cards can still receive money, but a card in any other
 * inactive state can't.
 */
const requireOpenCard = ({ status }: Card) => {
  if (status !== 'ACTIVE' && status !== 'FROZEN')
    throw new RejectedRequestError(511_003, 'this card is not in use');
};

const transfer: IssuerRoute = (context, issuer) => {
  const { exchange, userId, body } = context;
  const { client_order_id, direction, card_id, product_id } = body;
  // All checks and side effects belong inside this callback, so that `once` decides whether they
  // run for this order id.
  return exchange.once(userId, client_order_id, body, () => {
    const card = exchange.cards.findOwned(userId, card_id, issuer);
    if (body.coin !== cardCoin) throw new RejectedRequestError(511_004, `cards hold ${cardCoin} only`);
    // Throws for 0, negative amounts and more than six decimals, before any money moves.
    const details = { amount: readAmount(body.amount), clientId: String(client_order_id) };
    // Cards that are not in use can still be emptied.
    if (direction === 'OUT') return toWire(exchange.cardMoney.transferOut(card, details));
    // Comes before the verification, so a request for a card that is not in use doesn't consume
    // it.
    requireOpenCard(card);
    // The issuer "card" provides Visa cards.
    consumeVerification(context, issuer === 'card' ? 'visa_card_transfer_in' : 'master_card_transfer_in');
    // The response can show less than was requested: if redeeming 100 costs a fee of 0.5, the
    // recorded amount is 99.5. The same call also repays the card's debts.
    return toWire(exchange.cardMoney.transferIn(card, String(product_id), details));
  });
};

const transferHistory: IssuerRoute = ({ exchange, userId, query }, issuer) => {
  const { card_id, client_order_id } = query;
  const cards = exchange.cards
    .usableBy(userId, issuer)
    // Only the owner sees the transfers of a shared card.
    .filter((card) => card.ownerId === userId && (!card_id || card.id === card_id));
  // With `client_order_id`, the app can find a transfer whose response was lost. Automatic top-ups
  // never match it, as they have no client id.
  const transfers = exchange.cardMoney
    .transfersOf(cards)
    .filter(({ clientId }) => !client_order_id || clientId === client_order_id);
  return recordPage(transfers, query, toWire);
};

const topUpToWire = (topUp: TopUp) => ({ coin: cardCoin, ...topUp });

/**
 * Accepts strings such as "5" or "100", but not "0", "05", "1.5" or the number 5. As a type guard,
 * it also lets the amounts be stored as strings without conversion.
 */
const isWhole = (value: unknown): value is string => typeof value === 'string' && /^[1-9]\d*$/.test(value);

/**
 * Validates everything, consumes the verification, and only then replaces the settings. The
 * amounts and sources must be valid even if the request turns the top-up off. A trigger of "50"
 * with a transfer of "50" passes, but with "20" it is rejected.
 */
const saveTopUp: IssuerRoute = (context, issuer) => {
  const { exchange, userId, body } = context;
  const { trigger_amount, transfer_amount } = body;
  const card = exchange.cards.findOwned(userId, body.card_id, issuer);
  // The order matters, because a top-up tries the sources from first to last. The names are kept
  // as the client sent them, and the record of a failed top-up shows the first one.
  const sources = jsonObjectsIn(body.transfer_source_list).map(({ product_id, product_name }) => ({
    product_id: String(product_id),
    product_name: String(product_name),
  }));
  // The service tops up with `transfer_amount` when the balance falls to `trigger_amount`.
  if (
    !isWhole(trigger_amount) ||
    !isWhole(transfer_amount) ||
    Number(transfer_amount) < Number(trigger_amount)
  )
    throw new RejectedRequestError(511_004, 'invalid amount');
  // `every` is true for an empty list, so that case needs its own check.
  if (!sources.length || !sources.every(({ product_id }) => exchange.cardMoney.sources.isKnown(product_id)))
    throw new RejectedRequestError(511_007, 'unknown source');
  consumeVerification(
    context,
    issuer === 'card' ? 'visa_card_set_auto_transfer_in' : 'master_card_set_auto_transfer_in',
  );
  // Anything but a literal `true` saves the settings switched off, and the top-up below then does
  // nothing.
  card.topUp = {
    enabled: body.enabled === true,
    trigger_amount,
    transfer_amount,
    transfer_source_list: sources,
  };
  // The balance may have reached the trigger amount before.
  exchange.cardMoney.topUp(card);
  // Returns the settings, not the outcome of the top-up. If no source has enough money, the
  // request still succeeds, and the transfer history gets a record with the status "FAIL".
  return topUpToWire(card.topUp);
};

/** Periods of spending limits. "TRANSACTION" limits each single payment. */
const periods = ['TRANSACTION', 'DAY', 'MONTH'] as const;
const forEachPeriod = <Value>(valueOf: (period: (typeof periods)[number]) => Value) => ({
  TRANSACTION: valueOf('TRANSACTION'),
  DAY: valueOf('DAY'),
  MONTH: valueOf('MONTH'),
});

export const cardMoneyService: Service = {
  hosts: ['straitsXHost'],
  register: (app, world) => {
    registerForBothIssuers(app, world, 'get', {
      transfer_sources: ({ exchange, userId }) => ({
        source_list: exchange.cardMoney.sources.of(userId).map(({ id, name, free }) => ({
          product_id: id,
          product_name: name,
          coin: cardCoin,
          free: formatMoney(free),
        })),
      }),
      transfer_history: transferHistory,
      auto_transfer: ({ exchange, userId, query }, issuer) =>
        topUpToWire(exchange.cards.findOwned(userId, query.card_id, issuer).topUp),
    });
    registerForBothIssuers(app, world, 'post', { transfer, auto_transfer: saveTopUp });

    // Unlike the routes above, these serve the cards of both issuers.
    app.get(
      '/card/spending_limit',
      authenticatedRoute(world, ({ exchange, userId, query }) => {
        // Users of a shared card can read its limits, but not change them.
        const card = exchange.cards.find(userId, query.card_id);
        // These are ledger amounts, which `moneyToNumber` converts below because the limits are
        // plain numbers.
        const spent = exchange.shops.spentBy(card);
        const maxLimits = highestLimitsOf(card);
        return forEachPeriod((period) => ({
          amount_limit: card.limits[period],
          max_amount_limit: maxLimits[period],
          used_amount_limit: moneyToNumber(spent[period]),
        }));
      }),
    );
    app.post(
      '/card/spending_limit',
      authenticatedRoute(world, ({ exchange, userId, body }) => {
        const card = exchange.cards.findOwned(userId, body.card_id);
        const maxLimits = highestLimitsOf(card);
        // All three periods must be sent together: a missing one becomes NaN and fails the check
        // for whole numbers, as do 0 and 1.5.
        const limits = forEachPeriod((period) => Number(body[period]));
        if (periods.some((name) => !Number.isInteger(limits[name]) || limits[name] < 1))
          throw new RejectedRequestError(511_004, 'limits are whole numbers');
        // A limit equal to the maximum is still accepted.
        if (periods.some((name) => limits[name] > maxLimits[name]))
          throw new RejectedRequestError(511_008, 'this limit is too high');
        // Replaces the three limits at once, after all of them have passed, so a rejected request
        // leaves the old ones untouched.
        card.limits = limits;
        return {};
      }),
    );
  },
};

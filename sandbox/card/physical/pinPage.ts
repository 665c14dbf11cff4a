// Simulates the card issuer's page for setting a PIN.

import { randomBytes } from 'node:crypto';
import type { FastifyInstance, FastifyReply } from 'fastify';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import { escape, frame } from '../../core/pages';
import type { World } from '../../core/service';
import { minute } from '../../core/spans';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import type { Card } from '../cards/cards';
import { consumeVerification } from '../verifiedRequests';
import { isReceived } from './deliveries';

/** Single-use access to the page or its form. */
interface Pass {
  card: Card;
  /**
   * On the world's clock. The pass is valid only before this moment: at exactly `endsAt` it has
   * already expired.
   */
  endsAt: number;
  /** `address` opens the page, `form` submits its form. */
  purpose: 'address' | 'form';
}

const passLifetime = 5 * minute;
/**
 * Keyed by token, so a pass can be found only by someone who presents its token.
 */
const passesIn = oncePerWorld(() => new Map<string, Pass>());

/**
 * Without `endsAt`, a pass gets the full lifetime. The form's passes are given the end of the pass
 * before them, so wrong entries don't extend the five minutes.
 */
const issuePass = (
  world: World,
  card: Card,
  purpose: Pass['purpose'],
  endsAt = world.clock.now() + passLifetime,
) => {
  // 24 bytes give 48 hex digits, which fit into a URL and an HTML attribute without escaping.
  const token = randomBytes(24).toString('hex');
  passesIn(world).set(token, { card, endsAt, purpose });
  return token;
};

/** Redeems a pass, which works only once. */
const redeemPass = (world: World, token: string | undefined, purpose: Pass['purpose']) => {
  const pass = passesIn(world).get(token ?? '');
  // A token sent for the wrong purpose is refused but stays in the map, so it still works where it
  // belongs.
  if (!token || pass?.purpose !== purpose) return undefined;
  // Deleted before the time is checked, so an expired pass is used up as well.
  passesIn(world).delete(token);
  return pass.endsAt > world.clock.now() ? pass : undefined;
};

/** Creates the address of the page where the card's owner sets the PIN. */
export const openPinPage = (context: RequestContext) => {
  const { world, exchange, origin, userId, query } = context;
  // "card" is the issuer Visa: only its cards have a PIN page.
  const card = exchange.cards.findOwned(userId, query.card_id, 'card');
  // Must come before `consumeVerification`: a request for a card that is still on its way then
  // fails without reaching it.
  if (!isReceived(world, card)) throw new RejectedRequestError(-1, 'the card has not arrived yet');
  const { card_id, txn_id } = query;
  consumeVerification(context, 'visa_card_set_pin', { card_id, txn_id });
  return { url: `${origin}/straitsXHost/card/pin_page?pin_token=${issuePass(world, card, 'address')}` };
};

/**
 * The backslash is doubled because a template literal would turn a single `\d` into a plain `d`.
 */
const field = (name: string, label: string) =>
  `<p><label>${label}<br /><input name="${name}" type="password" inputmode="numeric" pattern="\\d{4}" maxlength="4"
    autocomplete="off" required /></label></p>`;
/**
 * The relative action resolves against the page's own address, which keeps the path in front of
 * `pin_page` and drops the query with its spent token.
 */
const form = (token: string, { number }: Card, problem = '') =>
  frame(
    'Choose your PIN',
    `<p>${escape(problem) || `Four digits, for the card that ends in ${number.slice(-4)}.`}</p>
    <form method="post" action="pin_page"><input type="hidden" name="pass" value="${token}" />
      ${field('pin', 'New PIN')}${field('again', 'Once more')}<button>Save</button></form>`,
  );
const expiredPage = frame('This page has ended', '<p>Go back to the app, and begin again there.</p>');
const successPage = frame(
  'Your PIN is set',
  '<p>Cash machines and shops ask for it. You can go back to the app.</p>',
);

/**
 * Returns undefined if the PIN can be saved. A missing `pin` counts as empty and fails the first
 * test; 1234 with 1243 passes it and fails the second.
 */
const problemOf = ({ pin = '', again }: Record<string, string>) => {
  if (!/^\d{4}$/.test(pin)) return 'A PIN has four digits.';
  return pin === again ? undefined : 'The two are not the same.';
};

/**
 * The page's address contains a token, which the browser would otherwise be able to pass on as the
 * referrer.
 */
const sendPage = (reply: FastifyReply, page: string) =>
  reply.type('text/html').header('referrer-policy', 'no-referrer').send(page);

/** The card issuer's PIN page, served below `/straitsXHost`. A single-use pass replaces the sign-in. */
export const registerPinPage = (app: FastifyInstance, world: World) => {
  // Fastify itself parses only JSON and plain text, so the form's POST would be refused without
  // this parser. If a field is repeated, its last value wins.
  app.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, text, next) => next(null, Object.fromEntries(new URLSearchParams(String(text)))),
  );
  app.get<{ Querystring: { pin_token?: string } }>('/card/pin_page', ({ query }, reply) => {
    // Swaps the address pass for a form pass with the same end: a page opened after four minutes
    // leaves one minute for the form.
    const pass = redeemPass(world, query.pin_token, 'address');
    return sendPage(
      reply,
      pass ? form(issuePass(world, pass.card, 'form', pass.endsAt), pass.card) : expiredPage,
    );
  });
  app.post<{ Body: Record<string, string> }>('/card/pin_page', ({ body }, reply) => {
    const pass = redeemPass(world, body.pass, 'form');
    if (!pass) return sendPage(reply, expiredPage);
    const problem = problemOf(body);
    // The submitted token is already spent, so the repeated form needs a new one.
    if (problem)
      return sendPage(reply, form(issuePass(world, pass.card, 'form', pass.endsAt), pass.card, problem));
    // The pass holds the card object itself, so `rejectionOf` compares the next cash withdrawal
    // with this PIN.
    pass.card.pin = body.pin;
    return sendPage(reply, successPage);
  });
};

// Simulates the websites of the card's partners.

import type { FastifyInstance } from 'fastify';
import { accountWithUid } from '../../account/accounts';
import { escape, frame } from '../../core/pages';
import type { World } from '../../core/service';
import { day } from '../../core/spans';
import { exchangeOf } from '../../exchange/exchange';
import { parseMoney } from '../../exchange/money';
import { bookTrip, isTripKind, tripKinds } from './trips';

const loungesPage = frame(
  'Airport lounges',
  '<p>Show the code of your pass at the door. This page stands for the programme that runs the lounges.</p>',
);
const invitationPage = frame(
  'A card in your hand',
  '<p>A friend invites you: order the card in the app, and have it sent to you.</p>',
);
/**
 * The options carry no `value`, so a browser submits their text. Taking it from the keys of
 * `tripKinds` makes a newly added kind bookable here at once, and `isTripKind` accepts it.
 */
const kindOptions = Object.keys(tripKinds)
  .map((kind) => `<option>${kind}</option>`)
  .join('');
/**
 * The hidden field carries the UID from the link over to the POST, which has no other sign of the
 * user. The relative `action` keeps whatever path prefix the page was opened under.
 */
const bookingForm = (uid: string, problem = '') =>
  frame(
    'Book a journey',
    `<p>${escape(problem) || 'This page stands for the travel partner. Journeys here last a day.'}</p>
    <form method="post" action="travel"><input type="hidden" name="trip_sub1" value="${escape(uid)}" />
      <p><label>What<br /><select name="kind">${kindOptions}</select></label></p>
      <p><label>Where to<br /><input name="title" value="Two nights in Lisbon" maxlength="80" required /></label></p>
      <p><label>Price in USDT<br /><input name="amount" value="240" inputmode="decimal" required /></label></p>
      <button>Book</button></form>`,
  );
const bookedPage = frame('Your journey is booked', '<p>The app shows it among your orders.</p>');

/** Pages of the card's partners. Travel bookings identify the user by `trip_sub1`, the user's UID in the app's link. */
export const registerPartnerPages = (app: FastifyInstance, world: World) => {
  // Fastify itself parses only JSON and plain text, so without this parser the form's POST would
  // be refused with status 415. If a field is repeated, its last value wins.
  app.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, text, next) => next(null, Object.fromEntries(new URLSearchParams(String(text)))),
  );
  app.get('/lounges', (_request, reply) => reply.type('text/html').send(loungesPage));
  app.get('/physical-card', (_request, reply) => reply.type('text/html').send(invitationPage));
  app.get<{ Querystring: { trip_sub1?: string } }>('/travel', ({ query }, reply) =>
    reply.type('text/html').send(bookingForm(query.trip_sub1 ?? '')),
  );
  app.post<{ Body: Record<string, string> }>('/travel', ({ body }, reply) => {
    const { trip_sub1 = '', kind, title = '' } = body;
    // An amount that can't be parsed becomes zero, so the check below handles it like a price of
    // zero or less.
    const amount = parseMoney(body.amount) ?? 0n;
    reply.type('text/html');
    if (!isTripKind(kind) || !title || amount <= 0n)
      return reply.send(bookingForm(trip_sub1, 'Tell what, where to, and for how much.'));
    const exchange = exchangeOf(world);
    // Runs what is due by now, as `authenticatedRoute` does for requests of the app.
    exchange.catchUp();
    const user = accountWithUid(world, trip_sub1);
    if (!user) return reply.send(bookingForm(trip_sub1, 'Open this page from the app again.'));
    const { cards, cardMoney } = exchange;
    // Returns at once and leaves the rest to scheduled events. A "HOTEL" booking for 240 USDT ends
    // after one day and brings 12 USDT of cashback seven days later.
    bookTrip(world, exchange, { cards, cardMoney }, user.userId, { kind, title, amount, length: day });
    return reply.send(bookedPage);
  });
};

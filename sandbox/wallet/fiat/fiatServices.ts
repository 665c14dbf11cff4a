// Simulates the services for purchases with fiat money.

import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { ok } from '../../core/envelope';
import { escape, frame } from '../../core/pages';
import type { Service, World } from '../../core/service';
import { exchangeOf } from '../../exchange/exchange';
import { formatMoney } from '../../exchange/money';
import { authenticatedRoute, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { bankDetails, bankOrderFor, bankOrdersOf, createBankOrder, settleBankOrder } from './bankTransfers';
import {
  billingAddressOf,
  bindCard,
  bindingFor,
  cardFeeOf,
  cardLimitsOf,
  cardOrder,
  cardOrdersOf,
  cardsOf,
  checkCardOrder,
  createCardOrder,
  removeCard,
  saveBillingAddress,
  startBinding,
} from './cards';
import { achState, applyForAch, bankInformationOf, saveBankAddress } from './fiatApplications';
import { fiatPriceOf, fiats } from './purchases';

type Form = Partial<Record<string, string>>;
/** `host`: base URL for links to the pages of the card provider and the bank. */
type Handler = (context: RequestContext, host: string) => unknown;

/** Requests can contain images. */
const bodyLimit = 16 * 1024 * 1024;

const hostOf = ({ protocol, host }: FastifyRequest) => `${protocol}://${host}/fiatUnionHost`;
/**
 * Registers a table of handlers by path, each wrapped in `authenticatedRoute`, which supplies the
 * context. A handler returns its data or throws to refuse, and gets no access to the reply.
 */
const registerRoutes = (
  app: FastifyInstance,
  world: World,
  method: 'get' | 'post',
  handlers: Record<string, Handler>,
) => {
  for (const [path, handler] of Object.entries(handlers))
    app[method](path, { bodyLimit }, (request: FastifyRequest) =>
      authenticatedRoute(world, (context) => handler(context, hostOf(request)))(request),
    );
};

/** Available bank transfers. Limits are in the currency `fiat`, and `disabled_toast` is the id of a text in the app. */
const channels = [
  {
    company: 'AlchemyPay',
    name: 'SEPA transfer',
    fiat: 'EUR',
    min: '10',
    max: '40000',
    country_available: true,
  },
  {
    company: 'BetcatPay',
    name: 'PIX',
    fiat: 'BRL',
    min: '50',
    max: '20000',
    country_available: false,
    disabled_toast: 'bank_transfer_pix_closed',
  },
  {
    company: 'QuayBank',
    name: 'UK transfer',
    fiat: 'GBP',
    min: '10',
    max: '30000',
    country_available: true,
  },
];

/** Purchases by bank transfer. `cardService` has the list of available transfers, as the app requests it from another host. */
const transferService: Service = {
  hosts: ['walletApiHost'],
  register: (app, world) => {
    registerRoutes(app, world, 'get', {
      '/fbo/:company/exchange-rate/': ({ exchange, params }) => {
        // Only the name in `channels` is put in lower case, so the path has to be in lower case
        // already: `betcatpay` finds BRL. An unknown company leaves `fiat` undefined, and the
        // price is then in EUR.
        const { fiat } = channels.find(({ company }) => company.toLowerCase() === params.company) ?? {};
        // The rate includes the surcharge of `fiatPriceOf`: at 0.9 EUR per dollar and one dollar
        // per USDT, it is 0.9 × 1.01 = 0.909.
        return { exchange_rate: formatMoney(fiatPriceOf(exchange, 'USDT', fiat ?? 'EUR').rate) };
      },
      '/fbo/:company/deposits/': bankOrdersOf,
    });
    // The bank details are the same for each company. The path for deposits is shared with the
    // list above, and the method decides: GET lists, POST creates.
    registerRoutes(app, world, 'post', {
      '/fbo/:company/banks/': () => bankDetails,
      '/fbo/:company/deposits/': createBankOrder,
    });
  },
};

/**
 * Functions listed by name get the context and the host as arguments, so their parameters must
 * keep that order.
 */
const readRoutes: Record<string, Handler> = {
  '/bank/information': bankInformationOf,
  '/ach/application': achState,
  '/card/fiats': () => ({ list: fiats, check_phone: false }),
  '/card/price': ({ exchange, query: { coin, fiat } }) => ({
    rate: formatMoney(fiatPriceOf(exchange, coin, fiat).rate),
  }),
  '/card/config': () => ({ app: [{ type: 'card' }, { type: 'bank' }, { type: 'ach' }] }),
  '/card/limits': cardLimitsOf,
  '/card/fee': cardFeeOf,
  '/card/address': billingAddressOf,
  '/card/list': (context) => ({ list: cardsOf(context) }),
  '/card/orders': cardOrdersOf,
  '/card/orders/:id': cardOrder,
};
/**
 * Removal is a POST too, as `registerRoutes` accepts only GET and POST.
 */
const changeRoutes: Record<string, Handler> = {
  '/bank/information': saveBankAddress,
  '/ach/application': applyForAch,
  '/card/address': saveBillingAddress,
  '/card/order_check': (context) => {
    // The result is dropped, so an order is refused only if this throws; otherwise the app gets
    // `success`.
    checkCardOrder(context);
    return { success: true };
  },
  '/card/bind': startBinding,
  '/card/delete': removeCard,
  '/card/orders': createCardOrder,
};

/**
 * `content` is markup, so callers escape texts from requests and orders before they pass them.
 */
const sendPage = (reply: FastifyReply, title: string, content: string) =>
  reply.type('text/html').send(frame(title, content));
const sendExpired = (reply: FastifyReply) =>
  sendPage(reply, 'This page has ended', '<p>Go back to the app, and begin again there.</p>');

/**
 * The form has no action, so the browser posts it to the page's own address, and the hidden `pass`
 * tells the POST route which binding it is for. After a problem, number and expiry are back at
 * their preset values, as what the user typed isn't passed in.
 */
const cardForm = (pass: string, name: string, problem = '') =>
  `<p>${escape(problem) || 'A number that ends in 0002 is rejected, 0003 gets no answer, 0004 waits.'}</p>
  <form method="post"><input type="hidden" name="pass" value="${escape(pass)}" />
    <p>${escape(name)}</p>
    <p><label>Card number<br /><input name="number" value="4242 4242 4242 4242" /></label></p>
    <p><label>Expires<br /><input name="expiry" value="12/30" /></label></p>
    <button>Add this card</button></form>`;

/** Pages of the card provider and the bank. They have no access token, so their URLs contain a `pass` of their own. */
const registerPages = (app: FastifyInstance, world: World) => {
  // Fastify parses only JSON and plain text by itself, and would answer the forms below with
  // status 415. If a field occurs twice, the last value wins.
  app.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'string' },
    (_request, text, done) => done(null, Object.fromEntries(new URLSearchParams(String(text)))),
  );
  app.get<{ Querystring: Form }>('/card/page', ({ query: { pass = '' } }, reply) => {
    const binding = bindingFor(world, pass);
    return binding ? sendPage(reply, 'Add a card', cardForm(pass, binding.name)) : sendExpired(reply);
  });
  app.post<{ Body: Form }>('/card/page', ({ body }, reply) => {
    // Looked up before `bindCard`, because the name is needed again if the form has to be shown
    // once more.
    const binding = bindingFor(world, body.pass);
    if (!binding) return sendExpired(reply);
    // A text means that the card was refused, and the form returns with it and the same `pass`. An
    // empty result means that the card was added.
    const problem = bindCard(world, body.pass, body);
    return problem
      ? sendPage(reply, 'Add a card', cardForm(body.pass ?? '', binding.name, problem))
      : sendPage(reply, 'The card is added', '<p>You can go back to the app.</p>');
  });

  app.get<{ Querystring: Form }>('/bank', ({ query: { pass = '' } }, reply) => {
    const order = bankOrderFor(world, pass);
    if (!order) return sendExpired(reply);
    return sendPage(
      reply,
      'Your bank',
      `<p>${formatMoney(order.paid)} ${escape(order.fiat)} to ${escape(bankDetails.beneficiary.name)}</p>
      <form method="post"><input type="hidden" name="pass" value="${escape(pass)}" />
        <button name="choice" value="pay">Send the money</button>
        <button name="choice" value="cancel">Cancel</button></form>`,
    );
  });
  app.post<{ Body: Form }>('/bank', ({ body: { pass, choice } }, reply) => {
    // Checked first, so a `pass` without an order neither advances the exchange nor settles
    // anything.
    if (!bankOrderFor(world, pass)) return sendExpired(reply);
    const exchange = exchangeOf(world);
    // Advances the exchange to the current time, as `authenticatedRoute` does for the other routes.
    exchange.catchUp();
    // Anything but `pay`, even a missing choice, counts as cancelling.
    settleBankOrder(world, exchange, pass, choice === 'pay');
    const title = choice === 'pay' ? 'The money is on its way' : 'Nothing was sent';
    return sendPage(reply, title, '<p>You can go back to the app.</p>');
  });
};

/** Purchases by card ("Express"), the available bank transfers, and applications for transfers from US banks ("ACH"). */
const cardService: Service = {
  hosts: ['fiatUnionHost'],
  register: (app, world) => {
    // These two answers are the same for each user, so they go without `authenticatedRoute` and
    // are wrapped in `ok` here.
    app.get('/market/channels/bank', () => ok(channels));
    app.get('/market/channels/maintenance', () => ok([{ channel: 'Express', status: 'normal' }]));
    registerRoutes(app, world, 'get', readRoutes);
    registerRoutes(app, world, 'post', changeRoutes);
    registerPages(app, world);
  },
};

export const fiatServices: Service[] = [transferService, cardService];

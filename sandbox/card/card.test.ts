/*
 * Runs the card routes from application to refund, with a fresh setup from `openCards` in each
 * test. Requests of the demo user go through `ask`, those of the second user through
 * `askAsFriend`, and a merchant's actions through `simulate`. Guarded requests first need a
 * transaction id from `confirm`, which is bound to a usage and to the confirmed details.
 * Settlement depends on the simulated clock, which `passHours` moves on. Some tests reach into
 * `exchange` to prepare a state or to check the ledger.
 */
import { expect, test } from 'vitest';
import { uidOf } from '../account/accounts';
import { setKyc } from '../account/kycService';
import { demoAccount, demoUserId } from '../core/demoAccount';
import { money } from '../exchange/money';
import { type JsonObject, jsonObjectsIn } from '../market/wire';
import { openCards } from './forTests';

type CardSetup = Awaited<ReturnType<typeof openCards>>;

/**
 * A complete application that is accepted as it stands. Tests spread their changes over it, so a
 * rejection comes from the changed field or the user's KYC state.
 */
const applicant = {
  card_type: 'NORMAL',
  cardholder_first_name: 'Ada',
  cardholder_surname: 'Byrne',
  contact_number: '+353850000003',
  email: 'ada@velkor.test',
  birth_date: '1990/01/31',
  region: 'IRL',
  city: 'Cork',
  street: 'Quay',
  house_number: '1',
  post_code: 'T12',
  client_order_id: 'own-1',
};
/**
 * Each issuer lists only its own cards, hence the two paths. If no card has the type, the result
 * is the text "undefined", and the failure shows up only in a later request.
 */
const cardIdOf = async ({ ask }: CardSetup, type: string) => {
  const { list } = await ask(type === 'MASTER' ? 'master_card/list' : 'card/list');
  return String(jsonObjectsIn(list).find(({ card_type }) => card_type === type)?.card_id);
};
const freeBalanceOf = async ({ ask }: CardSetup, card_id: string) =>
  jsonObjectsIn((await ask('card/balance')).list).find((card) => card.card_id === card_id)?.free;

test('creates one card per client order id and lists it first', async () => {
  const { ask } = await openCards();
  const card = await ask('card/create', applicant);
  // The repeated application must return the first card. The list below would have four entries
  // instead of three if it had created another.
  expect(await ask('card/create', applicant)).toEqual(card);
  const list = jsonObjectsIn((await ask('card/list')).list);
  // The demo cards have no client order id.
  expect(list.map(({ client_order_id }) => client_order_id)).toEqual(['own-1', undefined, undefined]);
  expect(list[0]).toEqual(card);
});

// Columns: name, changes to the application, KYC state and expected error code. Each row breaks a
// single condition; the last one shares the card with the applicant's own UID.
test.each<[string, object, Parameters<typeof setKyc>[2], number]>([
  ['identity not verified', {}, { kycLevel: 1, kycRegion: 'IRL' }, 512_001],
  ['country without Visa cards', {}, { kycLevel: 2, kycRegion: 'TUR' }, 512_004],
  // Turns 18 a day after the start time of the tests.
  ['applicant under age', { birth_date: '2008/06/02' }, { kycLevel: 2, kycRegion: 'IRL' }, 512_008],
  [
    'shared with no other user',
    { card_type: 'CORPORATE', share_user_id: uidOf(demoUserId) },
    { kycLevel: 2, kycRegion: 'IRL' },
    512_005,
  ],
])('rejects a card application: %s', async (_case, change, kyc, code) => {
  const { ask, world } = await openCards();
  setKyc(world, demoUserId, kyc);
  // `toThrow` with a string looks for a part of the message, so the code has to appear in the
  // error's text.
  await expect(ask('card/create', { ...applicant, ...change })).rejects.toThrow(String(code));
});

test('accepts a verification once and only for the confirmed request', async () => {
  const setup = await openCards();
  const { ask, confirm } = setup;
  const [visa, family] = [await cardIdOf(setup, 'NORMAL'), await cardIdOf(setup, 'FAMILY')];
  // Confirmed for the "NORMAL" card only. The failed attempt with the family card must not use it
  // up, because the same id has to work further down.
  const txn_id = await confirm('query_pay_card', { card_id: visa });
  await expect(ask('card/detail', { card_id: family, txn_id })).rejects.toThrow('not what was confirmed');
  // Here the card is right but the usage is wrong: a confirmed status change doesn't open the
  // card's details.
  const otherTxnId = await confirm('update_pay_card_status', { card_id: visa });
  await expect(ask('card/detail', { card_id: visa, txn_id: otherTxnId })).rejects.toThrow(
    'invalid transaction',
  );
  expect(await ask('card/detail', { card_id: visa, txn_id })).toMatchObject({
    card_number: expect.stringMatching(/^9999\d{12}$/),
    cvv: expect.stringMatching(/^\d{3}$/),
  });
  // The same request as the successful one before it, so only the spent verification can be the
  // reason for the rejection.
  await expect(ask('card/detail', { card_id: visa, txn_id })).rejects.toThrow('invalid transaction');
});

test('responses with card secrets must not be cached', async () => {
  const setup = await openCards();
  const card_id = await cardIdOf(setup, 'MASTER');
  // Goes to the route directly because `ask` returns the content of a response without its
  // headers. The verification in the payload is obtained before the request is sent.
  const { headers } = await setup.app.inject({
    method: 'POST',
    url: '/straitsXHost/master_card/detail',
    headers: { authorization: `Bearer ${demoAccount.awsToken}` },
    payload: { card_id, txn_id: await setup.confirm('query_pay_card', { card_id }) },
  });
  expect(headers['cache-control']).toBe('no-store');
});

test('the second user of a shared card sees it but cannot transfer money', async () => {
  const setup = await openCards();
  const { ask, askAsFriend } = setup;
  const card_id = await cardIdOf(setup, 'FAMILY');
  const sharedCard = jsonObjectsIn((await askAsFriend('card/list')).list).find(
    (card) => card.card_id === card_id,
  );
  expect(sharedCard).toMatchObject({ card_type: 'FAMILY', is_owner: false });
  // The demo history has two purchases with this card.
  expect(jsonObjectsIn((await askAsFriend(`card/transactions?card_id=${card_id}`)).records)).toHaveLength(2);
  const transferOut = { direction: 'OUT', card_id, coin: 'USDT', amount: '5', client_order_id: 'out-1' };
  await expect(askAsFriend('card/transfer', transferOut)).rejects.toThrow('somebody else');
  // This card isn't shared, so the friend gets "unknown card" and not the "somebody else" error of
  // the shared card.
  const otherCardId = await cardIdOf(setup, 'NORMAL');
  await expect(askAsFriend(`card/transactions?card_id=${otherCardId}`)).rejects.toThrow('unknown card');
  // Visa cards and Mastercards have separate services.
  await expect(ask(`master_card/transactions?card_id=${card_id}`)).rejects.toThrow('unknown card');
});

test('transfers money to a card once after verification', async () => {
  const setup = await openCards();
  const { ask, confirm, exchange } = setup;
  const card_id = await cardIdOf(setup, 'NORMAL');
  // The demo card already holds money, so the test compares the difference and not the balance
  // itself.
  const balanceBefore = money(String(await freeBalanceOf(setup, card_id)));
  // Product 0 is the spot account.
  const details = { direction: 'IN', card_id, coin: 'USDT', amount: '20', product_id: '0' };
  const txn_id = await confirm('visa_card_transfer_in', details);
  const request = { ...details, txn_id, client_order_id: 'in-1' };
  // Changes only the amount. The rejection must leave both the verification and the client order
  // id unused, as the next request succeeds with the same two.
  await expect(ask('card/transfer', { ...request, amount: '200' })).rejects.toThrow('not what was confirmed');
  const transfer = await ask('card/transfer', request);
  // The verification is spent by now, yet the repeat succeeds: a known client order id returns the
  // earlier transfer. The balance therefore grows by 20, not 40.
  expect(await ask('card/transfer', request)).toEqual(transfer);
  expect((await ask('card/transfer_history?client_order_id=in-1')).records).toEqual([transfer]);
  expect(money(String(await freeBalanceOf(setup, card_id))) - balanceBefore).toBe(money(20));
  expect(exchange.ledger.check()).toEqual([]);
});

// Columns: name, changes to the default purchase of 10, preparation of the card, and expected
// rejection. `undefined` as the last one means that the payment is accepted.
test.each<
  [string, JsonObject, (setup: CardSetup, card_id: string) => Promise<unknown> | void, RegExp | undefined]
>([
  ['accepted', {}, () => {}, undefined],
  [
    'card frozen by its owner',
    {},
    async ({ ask, confirm }, card_id) => {
      // Shared by the confirmation and the request, since a verification holds only for the
      // details that were confirmed.
      const details = { card_id, status: 'FROZEN' };
      await ask('card/status', { ...details, txn_id: await confirm('update_pay_card_status', details) });
    },
    /frozen/,
  ],
  ['blocked', {}, ({ simulate }, card_id) => simulate('status', { card_id, status: 'BLOCKED' }), /blocked/],
  ['unsupported country', { country: 'PRK' }, () => {}, /country/],
  [
    'above the spending limit',
    {},
    ({ ask }, card_id) => ask('card/spending_limit', { card_id, TRANSACTION: 9, DAY: 900, MONTH: 900 }),
    /one payment/,
  ],
  // Below the limit of 1,000 per payment, but the card has received only 900, and spent most of it.
  ['above the balance', { amount: '910' }, () => {}, /balance/],
  ['cash without a PIN', { kind: 'atm' }, () => {}, /no PIN/],
  [
    'cash with a wrong PIN',
    { kind: 'atm', pin: '1111' },
    ({ exchange }, card_id) => {
      // Sets the PIN on the stored card itself, without a request. It only has to differ from the
      // "1111" of the purchase.
      exchange.cards.find(demoUserId, card_id).pin = '2468';
    },
    /PIN was wrong/,
  ],
])('card payment: %s', async (_what, purchase, prepare, expectedError) => {
  const setup = await openCards();
  const card_id = await cardIdOf(setup, 'NORMAL');
  await prepare(setup, card_id);
  // An accepted payment has no `rejection`. The empty default lets the last check demand that no
  // message was given.
  const { state, rejection: message = '' } = await setup.simulate('pay', {
    card_id,
    amount: '10',
    ...purchase,
  });
  // "held": accepted, but not settled yet.
  expect(state).toBe(expectedError ? 'rejected' : 'held');
  expect(message).toMatch(expectedError ?? /^$/);
});

test('a VIP card has higher spending limits', async () => {
  const { ask, exchange } = await openCards();
  const limitsOf = async (type: 'NORMAL' | 'VIP') => {
    // Adds the card without an application, so KYC plays no part, and a new card still has the
    // default limits of its type.
    const { id } = exchange.cards.add({
      type,
      ownerId: demoUserId,
      holder: 'ADA BYRNE',
      phone: '+353850000003',
    });
    return ask(`card/spending_limit?card_id=${id}`);
  };
  expect(await limitsOf('NORMAL')).toMatchObject({ TRANSACTION: { amount_limit: 1000 } });
  expect(await limitsOf('VIP')).toMatchObject({ TRANSACTION: { amount_limit: 50_000 } });
});

test('a frozen card accepts refunds up to the payment amount', async () => {
  const setup = await openCards();
  const { simulate, ask, passHours } = setup;
  const card_id = await cardIdOf(setup, 'NORMAL');
  const { id } = await simulate('pay', { card_id, amount: '10', currency: 'EUR' });
  // A payment that is still held can't be refunded, which is why the clock has to move before the
  // refunds below.
  await expect(simulate('refund', { id })).rejects.toThrow('held');
  // Payments settle after an hour.
  passHours(2);
  // Freezing has to wait until after the purchase, because a frozen card rejects payments.
  await simulate('status', { card_id, status: 'FROZEN' });
  await simulate('refund', { id, amount: '3.33' });
  // 3.33 and 6.68 add up to 10.01 EUR, a cent more than the payment.
  await expect(simulate('refund', { id, amount: '6.68' })).rejects.toThrow('more than was paid');
  // Without an amount, the rest of the payment is refunded.
  await simulate('refund', { id });
  // The newest records come first. Converted on its own, 3.33 EUR would be 3.87 USD; the expected
  // 3.86 shows that a refund is a share of the billed amount. The last refund then gets 11.62 -
  // 3.86 = 7.76.
  const records = jsonObjectsIn((await ask(`card/transactions?card_id=${card_id}&limit=3`)).records);
  // Amounts in EUR, and the billed ones in USD. A dollar costs 0.86 EUR, and all amounts in USD are rounded down: 3.33 of 10 EUR
  // are 3.86 of 11.62 USD. The last refund is the rest.
  expect(records.map(({ tx_type, origin_amount, amount }) => [tx_type, origin_amount, amount])).toEqual([
    ['REFUND', '6.67', '7.76'],
    ['REFUND', '3.33', '3.86'],
    ['PAYMENT', '10', '11.62'],
  ]);
});

test('tops a card up from the first source with enough money', async () => {
  const setup = await openCards();
  const { ask, confirm, simulate } = setup;
  const card_id = await cardIdOf(setup, 'NORMAL');
  // Sources are tried in this order. Product 0 is the spot account, which the service calls "bot_account".
  const details = {
    card_id,
    coin: 'USDT',
    enabled: true,
    trigger_amount: '100',
    transfer_amount: '200',
    transfer_source_list: [
      { product_id: '302', product_name: 'ETH/USDT' },
      { product_id: '0', product_name: 'bot_account' },
    ],
  };
  // Confirms the whole setting, including the order of the sources.
  const txn_id = await confirm('visa_card_set_auto_transfer_in', details);
  // The response repeats the setting without the card id, so the id is taken out before comparing.
  const { card_id: _card, ...setting } = details;
  expect(await ask('card/auto_transfer', { ...details, txn_id })).toEqual(setting);
  const history = async () => jsonObjectsIn((await ask(`card/transfer_history?card_id=${card_id}`)).records);
  // Counted beforehand so that the test doesn't depend on how many transfers the demo history has.
  const count = (await history()).length;
  // Leaves more than the trigger amount on the card.
  await simulate('pay', { card_id, amount: '10' });
  expect(await history()).toHaveLength(count);
  // Leaves less than the trigger amount. The ETH/USDT product is empty, so the spot account pays.
  await simulate('pay', { card_id, amount: '60' });
  expect((await history())[0]).toMatchObject({
    is_auto: true,
    amount: '200',
    product_id: '0',
    direction: 'IN',
  });
});

test('pages the payment list and filters it by status', async () => {
  const { ask } = await openCards();
  // One large page serves as the reference for the small ones and for the status filter.
  const allPayments = jsonObjectsIn((await ask('card/transactions?limit=100')).records);
  const firstPage = await ask('card/transactions?limit=15');
  // Both pages together must equal the reference, with no gap, repeat or change of order. This
  // works for at most 30 payments, so a longer demo history needs a larger limit here.
  const secondPage = await ask(`card/transactions?limit=15&page_cursor=${String(firstPage.page_cursor)}`);
  expect([...jsonObjectsIn(firstPage.records), ...jsonObjectsIn(secondPage.records)]).toEqual(allPayments);
  // "0": there are no further pages.
  expect(secondPage.page_cursor).toBe('0');
  const failedPayments = jsonObjectsIn((await ask('card/transactions?status=FAIL')).records);
  // Two empty lists would also be equal, so the count below makes sure that the filter found
  // something.
  expect(failedPayments).toEqual(allPayments.filter(({ status }) => status === 'FAIL'));
  // A purchase of 4,800 EUR in the demo history.
  expect(failedPayments).toHaveLength(1);
});

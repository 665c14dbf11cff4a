/*
 * Checks how card payments wait for the user's approval and how the approval method is chosen.
 * Each test opens its own setup, adds cards to it, and sends requests as the app would through
 * ask. simulate starts payments from the shop's side, confirm passes a verification, and passHours
 * moves the clock, on which expiry depends.
 */
import { expect, test } from 'vitest';
import { friendId } from '../../account/accounts';
import { houseAccount } from '../../exchange/ledger';
import { money } from '../../exchange/money';
import { cardAccountOf, cardCoin } from '../cards/cards';
import { addDemoCard } from '../demoCardForTests';
import { openCards } from '../forTests';

/** In hours, the unit of `passHours`. */
const minute = 1 / 60;

test('keeps the first approval decision and expires unanswered requests', async () => {
  const setup = await openCards();
  const { exchange, ask, simulate, passHours } = setup;
  const card = addDemoCard(setup, 'NORMAL');
  // The approved payment is charged to this card, so its account needs money first.
  exchange.ledger.move(houseAccount, cardAccountOf(card), cardCoin, money('500'), 'deposit');
  /** Pays with a card that asks for approval. Returns the id of the approval request. */
  const buy = async ({ id: card_id }: { id: string }) =>
    (await simulate('ask', { card_id, merchant: 'Harbour Books', amount: '42.5', currency: 'EUR' })).id;
  const [approved, rejected, unanswered] = [await buy(card), await buy(card), await buy(card)];
  const commit = (id: unknown, status: string) => ask('card/verify/commit', { id, status });
  const count = async () => (await ask(`card/verify/pending_count?card_id=${card.id}`)).count;

  expect(await count()).toBe(3);
  expect(await commit(approved, 'PASS')).toMatchObject({ status: 'PASS', amount: '42.5', currency: 'EUR' });
  // A late decision isn't an error: the answer carries the status that the first one set.
  expect(await commit(approved, 'REJECT')).toMatchObject({ status: 'PASS' });
  expect(await commit(rejected, 'REJECT')).toMatchObject({ status: 'REJECT' });
  expect(await count()).toBe(1);
  // Approval requests expire after five minutes.
  passHours(6 * minute);
  expect(await commit(unanswered, 'PASS')).toMatchObject({ status: 'TIMEOUT' });
  // Of the three requests, only the approved one became a payment; the rejected and the expired
  // one never reached the shops.
  expect(exchange.shops.paymentsOf([card])).toMatchObject([{ merchant: 'Harbour Books', state: 'held' }]);

  // Approval requests are hidden from other issuers and other users.
  await expect(ask(`master_card/verify/detail?id=${String(approved)}`)).rejects.toThrow('unknown request');
  // ask sends as the demo user, who can't use the friend's card, so even an existing id looks
  // unknown.
  const foreignRequest = await buy(addDemoCard(setup, 'NORMAL', { ownerId: friendId }));
  await expect(commit(foreignRequest, 'PASS')).rejects.toThrow('unknown request');
});

test('only the first choice of an approval method needs no verification', async () => {
  const setup = await openCards();
  const { ask, confirm } = setup;
  const { id: card_id } = addDemoCard(setup, 'NORMAL');
  // No method is set yet, and JSON leaves out the undefined field.
  expect(await ask(`card/verify/query?card_id=${card_id}`)).toEqual({});
  // "OOB": in the app. "SMS_OTP": with a code from a text message.
  await ask('card/verify/method_no2fa', { card_id, method: 'OOB' });
  await expect(ask('card/verify/method_no2fa', { card_id, method: 'SMS_OTP' })).rejects.toThrow('proof');
  const txn_id = await confirm('visa_card_change_2fa_type', { card_id, method: 'SMS_OTP' });
  await ask('card/verify/method', { card_id, method: 'SMS_OTP', txn_id });
  expect(await ask(`card/verify/query?card_id=${card_id}`)).toEqual({ method: 'SMS_OTP' });
});

import { firstValueFrom, of, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { Network } from '@/network/request/Network';
import { tellUserChange } from '@/network/user/userChange';
import { signOf } from './issuers';
import { feesOf, totalOf } from './payments/paymentSums';
import { payCardApi } from './requests';
import { storedFirst } from './storedCards';
import { toCard, toVerifyMethod } from './terms';

beforeEach(() => lendForTests('http://127.0.0.1:9'));
afterEach(() => vi.restoreAllMocks());
const answer = (data: unknown) => vi.spyOn(Network, 'get').mockReturnValue(of(data));

test('a list ends where the service names 0, and Mastercard payments are asked for in its own words', async () => {
  const get = answer({ records: [{ txn_id: '9', txn_type: 'R', related_txn_id: '7' }], page_cursor: '0' });
  const { rows, next } = await firstValueFrom(
    payCardApi.getPayments({ card_id: '5', issuer: 'MASTER' }, { kind: 'REFUND' }).ask(),
  );
  expect(next).toBeUndefined();
  expect(rows).toMatchObject([{ id: '9', related_id: '7', kind: 'REFUND', issuer: 'MASTER' }]);
  expect(get.mock.calls[0]?.[0].data).toMatchObject({ card_id: '5', txn_type: 'R' });
  expect(rows.map(signOf)).toEqual(['+']);
});

test('a payment costs its amount and its fees; with a part unknown, so is the sum', async () => {
  const fees = { fee_amount: '0.1', cross_fee_amount: '0.2', atm_withdraw_fee_amount: '0' };
  answer({ tx_id: '1', tx_type: 'PAYMENT', amount: '10', ...fees });
  const payment = await firstValueFrom(payCardApi.getPayment('VISA', '1').ask());
  expect([totalOf(payment), feesOf(payment).length, signOf(payment)]).toEqual(['10.3', 2, '-']);
  expect(totalOf({ ...payment, fee_amount: 'NaN' })).toBe('NaN');
});

test('of a number, four digits are kept, and a state that nobody knows is none', () => {
  const card = toCard('VISA')({
    card_id: 1,
    status: 'MELTED',
    card_info: { card_number: '9999888877776666' },
  });
  expect(card).toMatchObject({ card_id: '1', card_type: 'NORMAL', is_owner: true });
  expect([card.status, card.card_info.card_number]).toEqual([undefined, '6666']);
});

test('a way to confirm payments that nobody knows here is not the same as none', () => {
  expect([{}, { method: 'OOB' }, { method: 'FACE' }].map(toVerifyMethod)).toEqual([
    { method: undefined, isChosen: false },
    { method: 'OOB', isChosen: true },
    { method: undefined, isChosen: true },
  ]);
});

test('an answer that arrives after its user has gone leaves nothing on the phone', async () => {
  const answers = new Subject<string>();
  const watching = storedFirst('cards/VISA', answers).subscribe();
  answers.next('in time');
  tellUserChange();
  answers.next('too late');
  watching.unsubscribe();
  expect(await firstValueFrom(storedFirst('cards/VISA', of('new')))).toBe('in time');
});

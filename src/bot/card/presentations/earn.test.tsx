import { expect, test } from 'vitest';
import { cardOf, createBot, ended, figureValue } from '@/bot/card/botCardForTests';
import { presentationOf } from '@/bot/card/presentations';
import { endsWithTerm, termsOfLoan } from './earn';

/** Renewal date of a loan. */
const nextTerm = { next_recur_timestamp: 1_800_000_000 };

test.each([
  ['a running loan without losses', { current_apy: '0' }, {}, 'rise'],
  ['a running loan with a loss', { current_apy: '-0.01' }, {}, 'fall'],
  ['an ended loan', { current_apy: '0.05' }, ended, 'plain'],
])('colours the yearly rate of %s', (_, data, record, tone) => {
  const loan = createBot('bitfinex_certificate', data, record);
  expect(presentationOf(loan)?.figures(loan)[0]).toMatchObject({ title: 'Yearly rate', tone });
});

test.each([
  ['warns', 'a running loan ends after its term', { ...nextTerm, enable_recur: false }, {}, 1],
  ['does not warn', 'a running loan is renewed', { enable_recur: true }, {}, 0],
  ['does not warn', 'the renewal is unknown', nextTerm, {}, 0],
  ['does not warn', 'the loan has ended', { default_enable_recur: true }, ended, 0],
])('%s if %s', (_, _state, data, record, tips) => {
  expect(cardOf(createBot('bitfinex_certificate', data, record)).tips).toHaveLength(tips);
});

// `default_enable_recur`: the loan was set to renew itself after each term, so it only ends if it is closed. Without it, the loan
// ends with its first term.
test.each([
  [{ default_enable_recur: true }, 'Closed by you'],
  [{ default_enable_recur: true, reason_by: 'admin_cancel' }, 'Closed by the exchange'],
  [{}, 'The term was over'],
])('an ended loan with %o shows the reason "%s"', (data, reason) => {
  expect(figureValue(createBot('bitfinex_certificate', data, ended), 'Ended')).toBe(reason);
});

test('a running loan shows no reason for an end', () => {
  expect(figureValue(createBot('bitfinex_certificate', { enable_recur: true }), 'Ended')).toBeUndefined();
});

test.each([
  [true, 'Reinvests'],
  [false, 'Pays out'],
  [undefined, '--'],
])('shows what happens after the term of a loan with enable_recur %s', (enable_recur, text) => {
  const loan = createBot('bitfinex_certificate', { enable_recur });
  expect(termsOfLoan(loan)[1]?.value).toBe(text);
  // Without a renewal, the user has nothing left to close.
  expect(endsWithTerm(loan)).toBe(enable_recur === false);
});

test('the terms of a published loan are those of its copies, even if its leader has closed it', () => {
  // Closing the loan sets `enable_recur` to false. `default_enable_recur` keeps the original setting.
  const loan = createBot('bitfinex_certificate', { enable_recur: false, default_enable_recur: true });
  expect(termsOfLoan({ ...loan, isPublished: true })[1]?.value).toBe('Reinvests');
});

import { expect, test } from 'vitest';
import { cardOf, createBot, ended } from '@/bot/card/botCardForTests';
import { presentationOf } from '@/bot/card/presentations';
import { endsWithTerm, termsOfLoan } from './earn';

// The only tip warns that a running loan ends after its term.
test.each([
  [{ current_apy: '0', enable_recur: true }, {}, 'rise', undefined, 0],
  [{ current_apy: '-0.01', enable_recur: true }, {}, 'fall', undefined, 0],
  [
    { current_apy: '0.05', enable_recur: false, next_recur_timestamp: 1_800_000_000 },
    {},
    'rise',
    undefined,
    1,
  ],
  [{ current_apy: '0.05', next_recur_timestamp: 1_800_000_000 }, {}, 'rise', undefined, 0],
  [{ current_apy: '0.05', default_enable_recur: true }, ended, 'plain', 'Closed by you', 0],
  [
    { current_apy: '0.05', default_enable_recur: true, reason_by: 'admin_cancel' },
    ended,
    'plain',
    'Closed by the exchange',
    0,
  ],
  [{ current_apy: '0.05' }, ended, 'plain', 'The term was over', 0],
])(
  'a loan of %o %o has a %s rate, ends for the reason "%s", and has %i tips',
  (data, more, tone, end, tips) => {
    const loan = createBot('bitfinex_certificate', data, more);
    const figures = presentationOf(loan)?.figures(loan) ?? [];
    expect(figures[0]).toMatchObject({ title: 'Yearly rate', tone });
    expect(figures.find(({ title }) => title === 'Ended')?.value).toBe(end);
    expect(cardOf(loan).tips).toHaveLength(tips);
  },
);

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
  const loan = createBot('bitfinex_certificate', { enable_recur: false, default_enable_recur: true });
  expect(termsOfLoan({ ...loan, isPublished: true })[1]?.value).toBe('Reinvests');
});

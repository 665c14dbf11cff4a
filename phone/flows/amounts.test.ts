import { expect, it } from 'vitest';
import { findUnconfirmed } from './amounts';

/** "1,300 USDT" and "1,200 USDT" are balances: they don't confirm an amount. */
const form = ['Redeem', 'Amount', 'You have invested 1,300 USDT', 'Stays invested', '1,200 USDT'];

// Each case has the moved amounts (positive if spent, negative if received), the user's steps, the texts of the page, and the
// expected complaints.
it.each([
  ['the typed amount', [['USDT', -100]], ['fill:Amount=100'], form, []],
  [
    'a balance on the page instead of the typed amount',
    [['USDT', -1300]],
    ['fill:Amount=100'],
    form,
    [/100 was typed, but .* 1300 USDT/],
  ],
  [
    'an amount that the form states instead of the typed one',
    [['USDT', -1300]],
    ['fill:Amount=100'],
    [...form, 'You get back', '1,300 USDT'],
    [/100 was typed, but .* 1300 USDT/],
  ],
  [
    'the value of a typed amount',
    // The difference of 0.05% from the stated total is tolerated, as prices and fees can change.
    [['USDT', 590.295]],
    ['fill:Price=59000', 'fill:Amount (BTC)=0.01'],
    ['Buy BTC', 'Total', '≈ 590.00 USDT', 'Buy 0.01 BTC'],
    [],
  ],
  [
    'a payout without a typed amount',
    [['BTC', -0.0100047]],
    [],
    ['Close', 'Get BTC', 'About 0.01000473 BTC'],
    [],
  ],
  ['the amount of a button', [['USDT', -33.9025]], ['Take out 33.90 USDT'], ['Take out'], []],
  [
    'more than the button says',
    [['USDT', -1471.83]],
    ['Take out 33.90 USDT'],
    ['Take out', 'In the bot', '1,471.83 USDT'],
    [/1471.83/],
  ],
] as const)('judges a change that moves %s', (_, moved, steps, page, faults) => {
  expect(findUnconfirmed(moved, { steps, pages: [page] })).toEqual(
    faults.map((fault) => expect.stringMatching(fault)),
  );
});

/*
 * Passes raw server items through `toBotFeedEntry` to `actionWithAmount`, so that reading the
 * threshold and choosing the title are tested together. The expected titles are display texts, so
 * `loadTexts` has to run first.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { toBotFeedEntry } from './actions';
import { actionWithAmount } from './actionTitle';

beforeAll(loadTexts);

test.each([
  ['above the usual amount', '10', 'Mira has added a large sum · 12.34 USDT'],
  ['within the usual amount', '100', 'Mira has added money · 12.34 USDT'],
  // Amounts are only shortened to two decimals if the server sends the usual amount.
  ['with an unknown usual amount', undefined, 'Mira has added money · 12.345 USDT'],
])('describes an added investment %s', (_, large_amount_threshold, title) => {
  // The threshold decides both wording and precision: 12.345 exceeds 10 but not 100, and is
  // rounded down to 12.34 in both cases.
  const entry = toBotFeedEntry({
    action: 'invest_in',
    investment_amount: '12.345',
    investment_token: 'USDT',
    large_amount_threshold,
  });
  expect(actionWithAmount(entry, { someone: 'Mira', isLeader: false, type: 'grid_v5' })).toBe(title);
});

test('a post without an action has no title', () => {
  const entry = toBotFeedEntry({ content: 'I change nothing' });
  expect(actionWithAmount(entry, { someone: 'Mira', isLeader: true, type: 'grid_v5' })).toBe('');
});

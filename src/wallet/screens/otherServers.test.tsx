/*
 * Checks that wallet pages show dashes when the server's answers lack figures or contain unknown
 * words, with one server for all cases.
 */
import { screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { exchangeForTests } from '@/bot/change/exchangeForTests';
import SpotCoinOverView from './coin/SpotCoinOverView';
import BankTransferPage from './fiat/BankTransferPage';
import TransferRecordPage from './transfer/TransferRecordPage';

const server = exchangeForTests();
const pages = { Home: () => 'Home', BankTransferPage, SpotCoinOverView, TransferRecordPage };
// The cases share the server, so the usual answers are restored after each one.
afterEach(() => server.turn('answers', { kind: 'asEver' }));

test.each([
  ['limits of bank transfers that are missing', 'noFigures', 'BankTransferPage', /^-- – --$/],
  ['a coin in a group that is new to the app', 'newWords', 'SpotCoinOverView', /^≈ --$/],
  ['an amount that is missing', 'nullFigures', 'TransferRecordPage', /^--( USDT)?$/],
] as const)('%s: no figure and no word is made up', async (_, kind, page, text) => {
  // Has to be awaited before the page opens, or its first requests could still get complete
  // answers.
  await server.turn('answers', { kind });
  await openPageForTests(pages, page, { coin: 'USDT' });
  expect((await screen.findAllByText(text)).length).toBeGreaterThan(0);
  // Looks for traces of missing values that were formatted anyway, such as 1970 for a timestamp of
  // 0.
  expect(screen.queryByText(/\b(NaN|undefined|1970)\b/)).toBeNull();
});

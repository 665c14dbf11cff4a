/*
 * Opens wallet pages while the exchange leaves out figures or sends unknown words, and checks that
 * they show dashes instead.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import SpotCoinOverView from './coin/SpotCoinOverView';
import BankTransferPage from './fiat/BankTransferPage';
import TransferRecordPage from './transfer/TransferRecordPage';

const { turn } = exchangeForTests();
const pages = { Home: () => 'Home', BankTransferPage, SpotCoinOverView, TransferRecordPage };

test.each([
  ['limits of bank transfers that are missing', 'noFigures', 'BankTransferPage', /^-- – --$/],
  ['a coin in a group that is new to the app', 'newWords', 'SpotCoinOverView', /^≈ --$/],
  ['an amount that is missing', 'nullFigures', 'TransferRecordPage', /^--( USDT)?$/],
] as const)('%s: no figure and no word is made up', async (_, kind, page, text) => {
  // Comes before the page opens, so that its first requests already get these answers.
  await turn('answers', { kind });
  await openPageForTests(pages, page, { coin: 'USDT' });
  expect((await screen.findAllByText(text)).length).toBeGreaterThan(0);
  // Runs after the dashes have appeared, as a page still loading would pass too. 1970 is the year
  // of a timestamp of 0.
  expect(screen.queryByText(/\b(NaN|undefined|1970)\b/)).toBeNull();
});

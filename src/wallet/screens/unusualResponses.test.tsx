/*
 * Opens pages while the sandbox sends incomplete or unknown values, and checks that they show "--"
 * in place of a number. Each case names the kind of change, the page and the text expected there.
 */
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import SpotCoinOverView from './coin/SpotCoinOverView';
import BankTransferPage from './fiat/BankTransferPage';
import TransferRecordPage from './transfer/TransferRecordPage';

const { simulate } = exchangeForTests();
const pages = { Home: () => 'Home', BankTransferPage, SpotCoinOverView, TransferRecordPage };

// The second column changes all responses of the sandbox: see `responseVariants`.
test.each([
  ['missing limits of bank transfers', 'missingNumbers', 'BankTransferPage', /^-- – --$/],
  ['a coin in an unknown group', 'unknownValues', 'SpotCoinOverView', /^≈ --$/],
  ['a missing amount', 'nullNumbers', 'TransferRecordPage', /^--( USDT)?$/],
] as const)('%s: shows "--" instead of a wrong number', async (_, kind, page, text) => {
  // Comes before the page opens, so that its first requests already get the changed responses.
  await simulate('responses', { kind });
  await openPageForTests(pages, page, { coin: 'USDT' });
  expect((await screen.findAllByText(text)).length).toBeGreaterThan(0);
  // Runs after the placeholder has appeared, as an empty page would pass too. 1970 is the year
  // that a time of 0 would show.
  expect(screen.queryByText(/\b(NaN|undefined|1970)\b/)).toBeNull();
});

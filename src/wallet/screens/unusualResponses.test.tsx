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
  ['missing limits of bank transfers', 'noFigures', 'BankTransferPage', /^-- – --$/],
  ['a coin in an unknown group', 'newWords', 'SpotCoinOverView', /^≈ --$/],
  ['a missing amount', 'nullFigures', 'TransferRecordPage', /^--( USDT)?$/],
] as const)('%s: shows "--" instead of a wrong number', async (_, kind, page, text) => {
  await turn('answers', { kind });
  await openPageForTests(pages, page, { coin: 'USDT' });
  expect((await screen.findAllByText(text)).length).toBeGreaterThan(0);
  expect(screen.queryByText(/\b(NaN|undefined|1970)\b/)).toBeNull();
});

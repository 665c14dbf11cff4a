import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { conversionDedupeKeyOf, conversionLockKey } from '@/wallet/conversion/conversion';
import { ConversionForm } from '@/wallet/screens/conversion/ConversionForm';
import { transferLockKey } from '@/wallet/transfer/transfer';
import { TransferForm } from './TransferForm';
import TransferRecordPage from './TransferRecordPage';

shareExchangeForTests();

const { base, quote } = symbol;
/** More than the balance, so that the form only accepts it as a retry of the unanswered request. */
const amount = '99999999';

test.each([
  [
    'moves',
    () => <TransferForm coin="USDT" />,
    transferLockKey,
    { from: 'BOT_ACCOUNT', to: 'TRADER_ACCOUNT', coin: 'USDT', amount },
    /^Transfer 99,999,999/,
  ],
  [
    'converts',
    // `openConversion` is only called if the balance is empty.
    () => <ConversionForm symbol={symbol} side="buy" openConversion={() => {}} />,
    conversionLockKey,
    conversionDedupeKeyOf({ base, quote, side: 'buy', amount }),
    /^Convert 99,999,999/,
  ],
])(
  'enables the submit button for a user who %s an amount that an unanswered request may have used',
  async (_, Form, lockKey, dedupeKey, button) => {
    const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
    await user.type(await screen.findByRole('textbox'), amount);
    // The amount exceeds the balance, so the button doesn't include it.
    await screen.findByRole('alert');
    expect(screen.queryByRole('button', { name: button })).toBeNull();
    const resolveRequest = await simulateLostResponse(lockKey, dedupeKey);
    expect(await screen.findByRole('button', { name: button })).toHaveProperty('disabled', false);
    await resolveRequest();
  },
);

test('links to past transfers after a lost response', async () => {
  // Not the transfer in the form: the link appears after any lost response.
  const resolveRequest = await simulateLostResponse(transferLockKey, {});
  const Form = () => <TransferForm />;
  const user = await openPageForTests({ Home: () => 'Home', Form, TransferRecordPage }, 'Form');
  await user.click(await screen.findByRole('button', { name: /^No answer arrived.*History$/ }));
  expect(await screen.findByRole('heading', { name: 'Transfers' })).toBeTruthy();
  await resolveRequest();
});

/*
 * Checks that a chosen Sell side stays selected while the pair changes under the form. The pair is
 * held in a live value that `Form` reads, so each `set` renders the same page again with the next
 * pair, inside a `FormScope` that stays mounted.
 */
import { act, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { createLiveValue } from '@/base/store/liveValue';
import { FormScope } from '@/component/form/FormScope';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { TradeForm } from './TradeForm';

shareExchangeForTests({ isEnableManualAccount: true });

test('keeps the side for another pair, also if that has the one-click form', async () => {
  const pair = createLiveValue(pairForTests('BTC.PERP/USDT'));
  const usePair = pair.use;
  const Form = () => (
    <FormScope>
      <TradeForm symbol={usePair()} />
    </FormScope>
  );
  const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
  await user.click(await screen.findByRole('tab', { name: /^Sell/ }));
  // Coin-margined pairs only have the one-click form.
  for (const next of ['ETH.PERP/USDT', 'USDT.PERP/BTC', 'BTC.PERP/USDT']) {
    // The first change gives the form a new key, the second brings in the one-click form and the
    // third returns to the manual one.
    act(() => pair.set(pairForTests(next)));
    expect(await screen.findByRole('tab', { name: /^Sell/, selected: true })).toBeTruthy();
  }
});

import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import TransferRecordPage from './TransferRecordPage';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // Stops the clock, so that only `shift` moves it.
  sandbox.clock.set(sandbox.clock.now(), true);
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('lists all pages of transfers with their direction', async () => {
  // Ten records fit on a page. `bot` is the account for spot trading and bots, `trader` the futures account.
  for (let count = 1; count <= 11; count += 1) {
    const isBack = count === 11;
    sandbox.clock.shift(1000);
    await firstValueFrom(
      AssetAPILib.transfer({
        from_account_type: isBack ? 'trader' : 'bot',
        target_account_type: isBack ? 'bot' : 'trader',
        coin: 'USDT',
        amount: String(count),
      }),
    );
  }
  await openPageForTests({ Home: () => 'Home', TransferRecordPage }, 'TransferRecordPage');
  // The latest transfer, on the first page, goes back to the spot account. "1 USDT" is the earliest one, on the second page, which
  // loads without scrolling here.
  expect(await screen.findByText('To bots and spot')).toBeTruthy();
  expect(await screen.findByText('1 USDT')).toBeTruthy();
});

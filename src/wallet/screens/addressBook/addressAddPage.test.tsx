import { screen } from '@testing-library/react';

import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import AddressAddPage from './AddressAddPage';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('an address that is handed in fills the form, and stays nowhere for the next user', async () => {
  const place = { coin: 'USDT', currency: 'USDT_TRC20', address: `T${'a'.repeat(33)}`, memo: '7' };
  await openPageForTests({ Home: () => 'Home', AddressAddPage }, 'AddressAddPage', place);
  expect(screen.getByRole('textbox', { name: 'Address' })).toHaveProperty('value', place.address);
  expect(JSON.stringify(navigationContainerRef.getRootState())).not.toContain(place.address);
});

import { renderHook, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useMovable } from './movable';
import { type CoinMove, moveCoin } from './transfer';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('what holds open positions is not offered for a transfer, and the rest can leave', async () => {
  const { result } = renderHook(() => useMovable('TRADER_ACCOUNT', 'USDT'));
  await waitFor(() => expect(Number(result.current)).toBeGreaterThan(0));
  const move = (amount: string) => {
    const way: CoinMove = { from: 'TRADER_ACCOUNT', to: 'BOT_ACCOUNT', coin: 'USDT', amount };
    return moveCoin(way, () => {});
  };
  const { current: most = '0' } = result;
  const tooMuch = new SafeDecimal(most).plus(50).toFixed(2);
  expect(await move(tooMuch)).toMatchObject({ end: 'refused' });
  expect(await move(new SafeDecimal(most).minus(5).toFixed(2))).toMatchObject({ end: 'accepted' });
});

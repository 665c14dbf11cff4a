/*
 * Creates a bot paid from a bonus in the sandbox, then reads its trial fund through the hooks, by
 * the bot's id and as a value in given prices.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { demoUserId } from '../../../sandbox/core/demoAccount';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { useTrialFund, useTrialFundValue } from './trialFunds';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('finds the bonus in a running bot', async () => {
  const { id } = sandbox.exchange().holdings.create(demoUserId, 'future_grid_v4', {
    base: 'BTC.PERP',
    quote: 'USDT',
    bottom: '10000',
    top: '200000',
    row: 10,
    grid_type: 'geometric',
    leverage: '2',
    trend: 'long',
    quote_investment: '600',
    investment_from: 'FUTURE_GRID_BONUS',
  });
  // All three results are compared together, so `undefined` for the other id is checked once the
  // funds have loaded, not while everything is still missing.
  const { result } = renderHook(() => [
    useTrialFund(id)?.init_balance,
    useTrialFund('another')?.init_balance,
    useTrialFundValue({ USDT: { price_in_usd: '0.5' } }),
  ]);
  // The fund is the 600 invested, not multiplied by the leverage of 2, and its value is 600 × 0.5
  // = 300.
  await waitFor(() => expect(result.current).toEqual(['600', undefined, '300']));
});

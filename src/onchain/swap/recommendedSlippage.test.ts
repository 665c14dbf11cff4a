/*
 * Runs the query of `recommendedSlippage` against a mocked `Network.get`, which answers with a
 * limit for each token address. The expected values show how limits are combined: they are added
 * up, ETH adds none, and the sum is capped at `MAX_SLIPPAGE`.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { ETH_ADDRESS, toToken, type WalletToken } from '@/onchain/records/tokens';
import { recommendedSlippage } from './recommendedSlippage';

// ETH always has 18 decimals, so they are omitted here.
const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', price: '3000' });
const coin = toToken({ token_address: `0x${'12'.repeat(20)}`, symbol: 'FROG', decimals: 6, price: '2' });

test('recommends a slippage that covers the taxes of both tokens, within the limit of the server', async () => {
  const taxed = { ...coin, token_address: `0x${'1'.repeat(40)}` };
  const other = { ...coin, token_address: `0x${'2'.repeat(40)}` };
  setDependenciesForTests('http://localhost');
  // The mock reads this variable at each call, so assigning a new object further down changes the
  // answers without another mock.
  let limits: Record<string, string> = { [taxed.token_address]: '13', [other.token_address]: '0.5' };
  vi.spyOn(Network, 'get').mockImplementation(
    ({ data }) => of({ slippage: limits[(data as { token_address: string }).token_address] }) as never,
  );
  const recommended = (in_token: WalletToken, out_token: WalletToken) =>
    firstValueFrom(from(recommendedSlippage({ in_token, out_token }).queryFn()));
  expect(await recommended(taxed, other)).toBe('13.5');
  // No limit is requested for ETH, so the 13 of `taxed` stands alone.
  expect(await recommended(eth, taxed)).toBe('13');
  limits = { [taxed.token_address]: '40', [other.token_address]: '30' };
  // 40 + 30 = 70, which is cut to 50.
  expect(await recommended(taxed, other)).toBe('50');
  vi.restoreAllMocks();
});

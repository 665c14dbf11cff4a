/*
 * Checks the path of a swap quote: from a typed amount to the request, from the response to a
 * completed quote, and from a confirmed quote to the decision before sending. Server calls are
 * replaced by spies, so the conversion, matching and tax logic runs on fixed responses.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { toRouteQuote } from '@/onchain/records/operations';
import { ETH_ADDRESS, toToken, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { quoteRequestFor, requireQuoteStillValid, swapQuote } from './swapQuote';

// ETH always has 18 decimals, so they are omitted here.
const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', price: '3000' });
const coin = toToken({ token_address: `0x${'12'.repeat(20)}`, symbol: 'FROG', decimals: 6, price: '2' });

test('requests quotes in smallest units, and only if all data is known', () => {
  // Compares `in_token` by identity, so a changed copy of `coin` is still paired with ETH as the
  // received token.
  const unitsOf = (amount: string, in_token: WalletToken, slippage?: string) =>
    quoteRequestFor({ in_token, out_token: in_token === eth ? coin : eth }, amount, slippage)?.in_amount;
  expect(unitsOf('1.5', eth, '0.5')).toBe(`15${'0'.repeat(17)}`);
  expect(unitsOf('0.000001', coin, '0.5')).toBe('1');
  expect(unitsOf('3', { ...coin, decimals: 0 }, '0.5')).toBe('3');
  // Half of an indivisible token gives no positive number of units, so there is no request.
  expect(unitsOf('0.5', { ...coin, decimals: 0 }, '0.5')).toBeUndefined();
  expect(unitsOf('', eth, '0.5')).toBeUndefined();
  expect(unitsOf('1', eth)).toBeUndefined();
  expect(unitsOf('1', { ...coin, decimals: undefined }, '0.5')).toBeUndefined();
});

test('accepts a quote with numbers, which have at most 17 exact digits', async () => {
  const quoteRequest = {
    in_token: '0x1',
    out_token: '0x2',
    in_amount: '123456789012345678901234567',
    slippage: '1',
  };
  // As a number, `in_amount` loses its last digits. It still matches because both sides are
  // compared as numbers, and the result takes the exact text from the request.
  const response = toRouteQuote({
    in_amount: Number(quoteRequest.in_amount),
    out_amount: 2.5e25,
    gas_limit: 150000,
  });
  vi.spyOn(WalletAccountService, 'postSwapRoute').mockReturnValue({ key: [], queryFn: () => of(response) });
  expect(await firstValueFrom(from(swapQuote(quoteRequest).queryFn()))).toMatchObject({
    in_amount: quoteRequest.in_amount,
    out_amount: `25${'0'.repeat(24)}`,
    // 99% of the amount, as the slippage is 1%.
    min_out_amount: `2475${'0'.repeat(22)}`,
  });
  vi.restoreAllMocks();
});

// 8% tax leaves 980 × 0.92 = 901.6, which reaches 900, but only 960 × 0.92 = 883.2. Without the
// tax, both would pass.
test.each([
  [980, true],
  [960, false],
])(
  'after taxes of 8%%, a new quote of %i reaches the confirmed minimum of 900: %s',
  async (amount, isValid) => {
    setDependenciesForTests('http://localhost');
    vi.spyOn(Network, 'post').mockReturnValue(of({ out_amount: String(amount), gas_limit: '1' }) as never);
    // `quoted_at: 0` makes the quote older than the 24 seconds within which it is accepted without
    // a new request.
    const confirmed = { ...toRouteQuote({ slippage: '10', min_out_amount: '900' }), quoted_at: 0 };
    const isStillValid = firstValueFrom(requireQuoteStillValid(confirmed, '8')).catch(() => false);
    expect(await isStillValid).toBe(isValid);
    vi.restoreAllMocks();
  },
);

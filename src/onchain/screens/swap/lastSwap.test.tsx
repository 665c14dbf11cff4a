/*
 * Checks that the view of the last swap keeps requesting its status, and that the amount it
 * finally shows is the actual result and not the quoted one.
 */
import { act, render } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { Network } from '@/network/request/Network';
import { LastSwap } from './LastSwap';

const swap = {
  in_token: { token_address: '0x1', symbol: 'LINK' },
  out_token: { token_address: '0x2', symbol: 'TOLL' },
  in_amount: '3',
  // Before the tax of the token's contract.
  out_amount: '100',
};

test('updates a swap until it has ended, and shows the received amount only then', async () => {
  // Must come before rendering, so that the timer for the updates is a fake one that the test can
  // advance.
  vi.useFakeTimers();
  signInForTests('http://127.0.0.1:9', {});
  let status = 'pending';
  vi.spyOn(Network, 'get').mockImplementation(() =>
    of({
      tx_id: '7',
      tx_type: 'swap',
      status,
      swap: { ...swap, ...(status === 'success' && { result_out_amount: '95' }) },
    }),
  );
  render(<LastSwap tx_id="7" />);
  const textAfterStatus = async (next: string) => {
    // The mocked request reads this variable whenever it is called, so the next update gets the
    // new status.
    status = next;
    // Longer than the 4 seconds between updates.
    await act(() => vi.advanceTimersByTimeAsync(5000));
    return document.body.textContent;
  };
  expect(await textAfterStatus('cancelling')).toMatch(/-3 LINK.*Being cancelled/);
  // The cancellation came too late.
  expect(await textAfterStatus('success')).toContain('+95 TOLL');
  vi.useRealTimers();
});

import { act, render } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { Network } from '@/network/request/Network';
import { LastSwap } from './LastSwap';

test('updates a swap that is being cancelled until it has ended', async () => {
  vi.useFakeTimers();
  signInForTests('http://127.0.0.1:9', {});
  let status = 'pending';
  vi.spyOn(Network, 'get').mockImplementation(() => of({ tx_id: '7', tx_type: 'swap', status }));
  render(<LastSwap tx_id="7" />);
  const textAfterStatus = async (next: string) => {
    status = next;
    // Longer than the 4 seconds between updates.
    await act(() => vi.advanceTimersByTimeAsync(5000));
    return document.body.textContent;
  };
  expect(await textAfterStatus('cancelling')).toContain('Being cancelled');
  expect(await textAfterStatus('cancelled')).toContain('Cancelled');
  vi.useRealTimers();
});

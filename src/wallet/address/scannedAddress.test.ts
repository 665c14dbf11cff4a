/*
 * Checks how often a message appears when a scanned code names a chain: once for chain 56, as
 * ERC20 expects 1, and otherwise not at all.
 */
import { expect, test, vi } from 'vitest';
import * as toasts from '@/component/toast/toast';
import { readScannedAddress } from './scannedAddress';

const address = '0xfb6916095ca1df60bb79ce92ce3ea74c37c5d359';

test.each([
  [`ethereum:${address}@56`, 1],
  [`ethereum:${address}@1`, 0],
  // Connects a wallet, and contains no address. The "2" is the version.
  ['wc:7f6e504bfad60b485450578e05678ed3e8e8c4751d3c6160be17160d63ec90f9@2?relay-protocol=irn', 0],
])('for ERC20, reports that the code %s is for another network: %s times', (code, count) => {
  const toast = vi.spyOn(toasts, 'toast').mockReturnValue();
  // Spying again on the same function keeps earlier calls, which would add up across the cases.
  toast.mockClear();
  readScannedAddress(code, 'ERC20');
  expect(toast).toHaveBeenCalledTimes(count);
});

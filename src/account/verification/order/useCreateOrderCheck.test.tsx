/*
 * Renders the hook inside the device info provider and inspects what it passes to `verifyOrder`.
 * The spy replaces the real verification and returns `NEVER`, so no outcome arrives and only the
 * arguments matter.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { Passkey } from '@/platform/passkeyModule';
import { DeviceInfoProvider } from '../deviceInfo/DeviceInfoContext';
import type { OrderSummary } from './OrderSummary';
import { useCreateOrderCheck } from './useCreateOrderCheck';
import * as order from './verifyOrder';

test('passkeys are allowed where the phone has them, and not to who has left them', async () => {
  lendForTests('https://velkor.test');
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  const verify = vi.spyOn(order, 'verifyOrder').mockReturnValue(NEVER);
  const { result } = renderHook(useCreateOrderCheck, { wrapper: DeviceInfoProvider });
  const summary = { symbol: 'BTC' } as OrderSummary;
  // `waitFor` repeats the whole callback until the expectation holds, so `createOrderVerify` may
  // run several times. That is why the checks read `lastCall` and not a fixed call.
  await waitFor(() => {
    result.current.createOrderVerify(summary);
    expect(verify.mock.lastCall?.[2].enablePasskey).toBe(true);
  });
  expect(verify.mock.lastCall?.[1]).toMatchObject({ os: 'web', lang: 'en' });
  // The summary is the same; only the second argument, `true`, turns passkeys off.
  result.current.createOrderVerify(summary, true);
  expect(verify.mock.lastCall?.[2].enablePasskey).toBe(false);
});

/*
 * Tests the confirmation sheet for signing in another device: the screen lock must come before the
 * request, and a lost response must keep its warning. The first test replaces the request, whereas
 * the second sends it to the simulated servers and injects a fault.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { NEVER } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as requests from '@/account/qrSignIn/requests';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import * as screenLock from '@/platform/proof/screenLock';
import QRScanSheetView from './QRScanSheetView';

const servers = accountServersForTests();
/**
 * Without any details, the sheet leaves out the card with the device's rows.
 */
const device = { device: undefined, location: undefined, ip: undefined };
const confirm = () => userEvent.click(screen.getByRole('button', { name: 'Sign in that device' }));

test('signs in another device only after the phone was unlocked', async () => {
  // Only the first unlock fails. After that, the spy calls the real function again.
  const lock = vi.spyOn(screenLock, 'confirmWithScreenLock').mockResolvedValueOnce(false);
  // Never emits, so the sheet neither closes nor shows an error after the second press.
  const send = vi.spyOn(requests, 'confirmQrCodeLogin').mockReturnValue(NEVER);
  render(<QRScanSheetView id="code-1" device={device} />);
  await confirm();
  // The first press asked for the unlock but sent nothing.
  expect([lock.mock.calls.length, send.mock.calls.length]).toEqual([1, 0]);
  await confirm();
  expect(send).toHaveBeenCalledOnce();
  // The next test needs the real request.
  send.mockRestore();
});

test('reports that the sign-in may have succeeded after a lost response, also if its code has expired', async () => {
  // The sandbox accepts each code once.
  render(<QRScanSheetView id="code-2" device={device} />);
  // Applies to one request only, so the last attempt below gets a real answer.
  servers.faults.add({
    path: '/accountServiceHost/account/auth_qrcode_login',
    kind: 'lostResponse',
    times: 1,
  });
  await confirm();
  expect(await screen.findByText(/may have gone through/)).toBeTruthy();
  // Cancelling the screen lock sends nothing, so the outcome stays unknown.
  vi.spyOn(screenLock, 'confirmWithScreenLock').mockResolvedValueOnce(false);
  await confirm();
  expect(await screen.findByText(/may have gone through/)).toBeTruthy();
  // The lost request has used the code, so the server now rejects it as expired.
  await confirm();
  // The new error is "expired", but the warning about the unknown outcome takes precedence over
  // it.
  expect(await screen.findByText(/may have gone through/)).toBeTruthy();
  expect(screen.queryByText(/has expired/)).toBeNull();
});

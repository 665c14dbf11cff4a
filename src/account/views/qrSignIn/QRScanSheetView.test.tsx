import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import QRScanSheetView from './QRScanSheetView';

const servers = accountServersForTests();

test('reports that the sign-in may have succeeded after a lost response, also if its code has expired', async () => {
  // The sandbox accepts each code once.
  render(<QRScanSheetView id="code-2" device={{ device: undefined, location: undefined, ip: undefined }} />);
  const confirm = () => userEvent.click(screen.getByRole('button', { name: 'Sign in that device' }));
  servers.faults.add({
    path: '/accountServiceHost/account/auth_qrcode_login',
    kind: 'lostResponse',
    times: 1,
  });
  await confirm();
  expect(await screen.findByText(/may have gone through/)).toBeTruthy();
  // The lost request has used the code, so the server now rejects it as expired.
  await confirm();
  expect(await screen.findByText(/may have gone through/)).toBeTruthy();
  expect(screen.queryByText(/has expired/)).toBeNull();
});

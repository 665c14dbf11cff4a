import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import * as navigation from '@/base/route/navigation';
import * as qrLink from '@/component/link/qrLink';
import { SheetHost } from '@/component/sheet/SheetHost';
import { ToastHost } from '@/component/toast/ToastHost';
import { scanToSignIn, signInOtherDevice } from './scanToSignIn';

accountServersForTests();

test('signs in another device after the user has confirmed it, and accepts each code only once', async () => {
  render(
    <>
      <SheetHost />
      <ToastHost />
    </>,
  );
  // A link to another website.
  signInOtherDevice('https://elsewhere.test/x');
  expect(await screen.findByText(/does not sign in to/)).toBeTruthy();

  // Skips the check of the link's expiry and checksum.
  vi.spyOn(qrLink, 'extractQRCodeId').mockReturnValue('code-1');
  const open = vi.spyOn(navigation, 'navigate').mockReturnValue();
  // Opens the scanner. The callback would open links that aren't for signing in, and return false for all others.
  scanToSignIn(() => false);
  expect(open).toHaveBeenCalledWith('RQScanner', {
    title: 'Scan a code',
    from: 'login',
    onResult: expect.any(Function),
  });
  signInOtherDevice('velkor://qr/code-1');
  expect(await screen.findByText('Chrome on Windows')).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Sign in that device' }));
  expect(await screen.findByText('The other device is signed in')).toBeTruthy();
  signInOtherDevice('velkor://qr/code-1');
  expect(await screen.findByText(/has expired/)).toBeTruthy();
});

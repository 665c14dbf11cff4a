/*
 * Tests two behaviours of the address forms: what a retry does after a lost request, and the offer
 * of plain letters for a city. The first test opens the form on a page with a sandbox running, and
 * mocks decide how sending and searching end, so the order of the two presses matters. The second
 * renders the person form alone, without a sandbox.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import * as searches from '@/change/recovery/search';
import { pressBlockDuration } from '@/component/button/guardedPress';
import * as toasts from '@/component/toast/toasts';
import * as application from '@/wallet/fiat/achApplication';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { AddressForm } from './AddressForm';
import * as forms from './PersonForm';

test('does not report a lost application as successful, as another device can have sent the current one', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  // The form is filled in.
  vi.spyOn(forms, 'usePersonCheck').mockReturnValue({ isComplete: true, problemOf: () => undefined });
  const apply = vi
    .spyOn(application, 'applyForAch')
    .mockReturnValue(throwError(() => new TypeError('The request is lost')));
  // Serves the retry: the value set for `searchUntilFound` below is used once, after which the spy
  // runs the real search again.
  const find = vi
    .spyOn(application, 'findApplication')
    .mockReturnValue(of({ status: 'pending', questions: [] }));
  const showToast = vi.spyOn(toasts, 'showToast');
  const Page = () => <AddressForm questions={[]} isRejected={false} />;
  const user = await openPageForTests({ Home: () => 'Home', Page }, 'Page');
  // Looks the button up at each press, so the second press doesn't rely on an element from an
  // earlier render.
  const send = async () => user.click(await screen.findByRole('button', { name: 'Send the answers' }));
  // The first request is lost, and the search right after it finds no application.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  await send();
  // The message shows that the first attempt has ended. Without this wait, the second press could
  // fall into it.
  await screen.findByText(/^No answer arrived/);
  // Until then, presses at the same position are ignored.
  await new Promise((resolve) => setTimeout(resolve, pressBlockDuration));
  // A retry searches again before it sends anything. It now finds an application, which can be that of another device.
  await send();
  // Comes before the check of the button, which could otherwise pass before the retry has begun.
  await vi.waitFor(() => expect(find).toHaveBeenCalled());
  // The button is enabled again once the retry is over. Only then does the absence of a toast
  // prove anything.
  await vi.waitFor(() =>
    expect(screen.getByRole('button', { name: 'Send the answers' })).toHaveProperty('disabled', false),
  );
  // The single call is that of the first press, so the retry sent nothing.
  expect(apply).toHaveBeenCalledOnce();
  expect(showToast).not.toHaveBeenCalled();
});

test('offers the letters that banks accept for a city with accents', async () => {
  const change = vi.fn();
  render(<forms.PersonForm keys={['city']} person={{ city: 'Cádiz' }} onChange={change} />);
  await userEvent.click(screen.getByRole('button', { name: 'Use "Cadiz"' }));
  // The change holds only the corrected field, and one press reports it once.
  expect(change).toHaveBeenCalledExactlyOnceWith({ city: 'Cadiz' });
});

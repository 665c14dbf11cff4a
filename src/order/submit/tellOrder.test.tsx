/*
 * Reports a refused outcome through `tellOrder` and checks that its message stays in a dialog
 * until the button is pressed.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { orderVerified } from './sendOrder';
import { tellOrder } from './tellOrder';

test('that a confirmed order has not been sent yet stands until it is read', async () => {
  render(<OverlayHost />);
  const error = { code: orderVerified, message: 'Your order has not been sent yet' };
  // `act` applies the state updates that this call causes outside of React's own events.
  act(() => tellOrder()({ end: 'refused', error, done: 0 }));
  await screen.findByRole('dialog');
  expect(screen.getByText(error.message)).toBeTruthy();
  await userEvent.click(screen.getByRole('button'));
  // `queryByRole` returns null for a missing dialog, where `getByRole` would throw.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

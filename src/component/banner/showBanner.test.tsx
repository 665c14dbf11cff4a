import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { tellUserChange } from '@/network/user/userChange';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { showBanner } from './showBanner';

test('a notice leads to what it is about, and the next user does not see it', async () => {
  render(<OverlayHost />);
  const onPress = vi.fn();
  act(() => showBanner({ id: '1', type: 'push', title: 'BTC is above 100,000', onPress }));
  await userEvent.click(screen.getByText('BTC is above 100,000'));
  expect(onPress).toHaveBeenCalledOnce();
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull());

  act(() => showBanner({ id: '2', type: 'push', title: 'ETH is below 1,000' }));
  expect(screen.getByRole('alert')).toBeTruthy();
  act(tellUserChange);
  expect(screen.queryByRole('alert')).toBeNull();
});

/*
 * Runs the hook as a guest and follows its offer from the opened sheet to the navigation action
 * that carries the page's name.
 */
import { render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { SheetHost } from '@/component/sheet/SheetHost';
import { useLoginRegisterSheet } from './useLoginRegisterSheet';

test('asks guests to sign in, and returns to the same page', async () => {
  const dispatchNavigation = vi.fn();
  const navigation = { dispatch: dispatchNavigation, getState: () => undefined };
  // The hook returns only a flag and a function, so the sheet's text and button need this host to
  // appear.
  render(<SheetHost />);
  const { result } = renderHook(() => useLoginRegisterSheet(navigation, { name: 'Feed' }, 'To like posts'));
  const [isSignedIn, open] = result.current;
  expect(isSignedIn).toBe(false);
  open();
  expect(await screen.findByText('To like posts')).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Sign in' }));
  expect(dispatchNavigation.mock.calls).toMatchObject([
    [{ payload: { name: 'PreSignInPage', params: { from: 'Feed' } } }],
  ]);
});

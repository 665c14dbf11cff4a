import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { FavouritesEditor } from './FavouritesEditor';

const pairs = (names: string) => [...names].map((base) => ({ base, quote: 'USDT' }));
const editorOf = (names: string) => (
  <SafeAreaProvider initialMetrics={initialWindowMetrics}>
    <FavouritesEditor favourites={pairs(names)} />
  </SafeAreaProvider>
);

test('does not remove a favourite that was added on another device meanwhile', async () => {
  const user = userEvent.setup();
  const send = vi.spyOn(AccountManager.shared, 'sortFavoriteSymbols').mockReturnValue(of({}));
  const { rerender } = render(editorOf('A'));
  // Another device adds B before the user changes anything, and C afterwards.
  rerender(editorOf('AB'));
  await user.click(await screen.findByRole('button', { name: 'Move B/USDT to the top' }));
  rerender(editorOf('ABC'));
  await user.click(screen.getByRole('button', { name: 'Save' }));
  // The new order, and the removed pairs. C is in neither of them, so it stays a favourite.
  expect(send.mock.calls).toEqual([[pairs('BA'), []]]);
});

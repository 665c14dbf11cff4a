import { renderHook } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { requestShortcuts } from '@/home/screens/shortcuts/ownShortcuts';
import { defaultShortcuts } from '@/home/screens/shortcuts/shortcutKeys';
import { usePostHomeQuickAccessData } from '@/home/screens/shortcuts/usePostHomeQuickAccessData';
import { type AreaTrials, type StartTrial, submit } from './trialsForTests';

// In each trial, a user opens a form on one device, another device changes the same record, and then the user confirms the form.
// If the user relied on the old value (`outdatedBy`), nothing may be sent. `trialsForTests` describes the details.

const read = async () => (await firstValueFrom(requestShortcuts())) ?? defaultShortcuts;

const shortcuts: StartTrial = async () => {
  /** Starts to edit the current shortcuts. Returns the function that saves `keys` in their place. */
  const startEditing = async (keys: readonly string[]) => {
    const seen = await read();
    const { result } = renderHook(() => usePostHomeQuickAccessData());
    return () => result.current.postAccessData({ kingkong_config: keys.map((tag) => ({ tag })) }, seen);
  };
  // The shortcuts that both devices begin with.
  await submit(startEditing(['buy_coin']));
  return {
    open: () => startEditing(['buy_coin', 'futures_grid']),
    read,
    expected: () => ['buy_coin', 'futures_grid'],
    outdatedBy: { 'the list': () => submit(startEditing(['finance_deposit'])) },
  };
};

/** `undefined`: the change relies on no displayed values. */
export const homeTrials: AreaTrials<'home'> = {
  'home.collectCoupon': undefined,
  'home.shortcuts': shortcuts,
};

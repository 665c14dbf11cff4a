/*
 * Plays through sign-in, sign-out and a withdrawn permission against a sandbox server, and checks
 * after each step how the demo currency is displayed. The server's white list, the stored setting
 * and the user's id are changed separately, as the display depends on all three.
 */
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { appWhiteLists } from '@/account/state/useAppWhiteListInfo';
import { futureSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { followHiddenDemoMode } from './followHiddenDemoMode';

// VAVERU is the demo currency, displayed as VUSD by default.
const records = ['VAVERU', 'USDT'].map((quote) => ({
  symbol: `BTC.PERP/${quote}`,
  base: 'BTC.PERP',
  quote,
  display_name: quote === 'VAVERU' ? 'BTC/VUSD' : 'BTC/USDT',
  price_precision: 1,
  amount_precision: 4,
  cost_precision: 2,
}));
/**
 * Formats the records anew at each call, as the result changes with the user.
 */
const shown = () => futureSymbolFormatter.format(records).map(({ quoteDisplay }) => quoteDisplay);

test('displays the demo currency as USDT for users with this setting, and resets it without permission', async () => {
  const sandbox = await startSandbox();
  const user = new BehaviorSubject<string | undefined>(undefined);
  setDependenciesForTests(sandbox.origin, { ...signedIn, registerUserId: () => user });
  /** Grants or withdraws the permission to hide the demo currency. */
  const admit = (isMember: boolean) =>
    fetch(`${sandbox.origin}/sandbox/user/white_lists`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ futures_hide_demo_mode: isMember }),
    });

  await admit(true);
  SetAppPreferences('hiddenDemoMode', true);
  const following = followHiddenDemoMode();
  // The setting is on, but there is no user yet, so the default name stays.
  expect(shown()).toEqual(['VUSD', 'USDT']);
  user.next('10000001');
  // Applied at once, and still after the server has confirmed the permission.
  expect(shown()).toEqual(['USDT', 'USDT']);
  // Without this wait, the next line could pass merely because the stored setting applies before
  // the answer.
  await vi.waitFor(() => expect(queries.read(appWhiteLists)).toBeDefined());
  expect(shown()).toEqual(['USDT', 'USDT']);
  // Signing out only changes the display. It doesn't reset the stored setting.
  user.next(undefined);
  expect(shown()).toEqual(['VUSD', 'USDT']);

  await admit(false);
  // Clears the cached permission.
  notifyUserChange();
  user.next('10000001');
  // The reset happens when the white list arrives. The display follows in the same step, so the
  // next line needs no wait.
  await vi.waitFor(() => expect(GetAppPreferences('hiddenDemoMode')).toBe(false));
  expect(shown()).toEqual(['VUSD', 'USDT']);
  following.unsubscribe();
  await sandbox.close();
});

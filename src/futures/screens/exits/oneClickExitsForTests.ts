import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished } from 'vitest';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { type NewPosition, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';

/** Ignores the outcome of a change, which would be shown to the user by default. */
export const noop = () => {};

/** Opens a long position with leverage 10 in a new sandbox. Returns it with a function that reloads it. */
export const openLong = async (
  pair = 'BTC.PERP/USDT',
  invest = '100',
  terms: Pick<NewPosition, 'mode' | 'price' | 'exits'> = { mode: 'Market' },
) => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  await queries.fetch(leverageTiersOf(pair));
  const isInverted = !pair.endsWith('/USDT');
  const outcome = await openOneClick(
    {
      symbol: pairForTests(pair),
      // Coin-margined pairs are displayed inverted, so selling opens a long position.
      side: isInverted ? 'SELL' : 'BUY',
      leverage: 10,
      investInfo: { invest },
      available: '1000',
      ...terms,
      ...(isInverted && { ui_extra_data: JSON.stringify({ mode: 'coin_margin' }) }),
    },
    noop,
  );
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const read = () => firstValueFrom(OneClickAPI.getOrder(outcome.reply));
  return { order: await read(), read, sandbox };
};

/** Presses the button that sends the exits, once the market price has loaded. */
export const pressSet = async () => {
  const button = screen.getByRole('button', { name: 'Set' });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await userEvent.click(button);
};

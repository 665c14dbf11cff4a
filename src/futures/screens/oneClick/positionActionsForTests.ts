import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, vi } from 'vitest';
import { discardSheets } from '@/component/sheet/appSheet';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { type NewPosition, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';

/** Starts a sandbox for each test of a file, and returns a function that returns the current one. */
export const startSandboxForEachTest = (): (() => Sandbox) => {
  let sandbox: Sandbox;
  beforeEach(async () => {
    sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
    setDependenciesForTests(sandbox.origin, signedIn);
  });
  afterEach(() => {
    act(discardSheets);
    vi.restoreAllMocks();
    return sandbox.close();
  });
  return () => sandbox;
};

/** Ignores the outcome of a change, which would be shown to the user by default. */
export const noop = () => {};
export const press = async (name: string | RegExp) =>
  userEvent.click(await screen.findByRole('button', { name }));
export const openPosition = async (pair: string, more: Partial<NewPosition> = {}) => {
  // `openOneClick` only reads loaded tiers.
  await queries.fetch(leverageTiersOf(pair));
  const outcome = await openOneClick(
    {
      symbol: pairForTests(pair),
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      available: '1000',
      mode: 'Market',
      ...more,
    },
    noop,
  );
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  return firstValueFrom(OneClickAPI.getOrder(outcome.reply));
};

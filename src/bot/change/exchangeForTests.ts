/*
 * Starts one sandbox for all tests of a file and connects the app to it again before each test.
 * What a test changes on the server therefore stays for the tests after it.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, beforeEach, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { correctClock } from '@/network/clock/now';
import { AuthType } from '@/network/request/AuthType';
import { lendForTests } from '@/network/dependency/lendForTests';
import { dataOf, recordsOf } from '@/network/answer/fields';
import { hosts, question } from '@/network/request/ask';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, type SandboxOptions, startSandbox } from '../../../sandbox/startSandbox';

/** Prices are put in by hand. */
class SilentLine extends EventTarget {
  /**
   * Sends no events, so code that listens for messages gets none.
   */
  close() {}
  send() {}
}

/** Gives the tests of a file servers of their own, at which the demo user is signed in. */
export const exchangeForTests = (options?: SandboxOptions): Pick<Sandbox, 'turn'> & { now: () => number } => {
  // Only set once `beforeAll` has run, so `turn` and `now` work in tests, but not while the file
  // is still being loaded.
  let sandbox: Sandbox;
  beforeAll(async () => {
    vi.stubGlobal('WebSocket', SilentLine);
    sandbox = await startSandbox(options);
  });
  afterAll(() => {
    // The clock followed the sandbox during the tests, so it gets the real time back.
    correctClock(Date.now());
    return sandbox.close();
  });
  beforeEach(() => {
    // Repeated for each test, as the sandbox's time can have moved on since the last one.
    correctClock(sandbox.clock.now());
    lendForTests(sandbox.origin, signedIn);
    dispatch(AccountAction.init, { userId: '10000001' });
  });
  return { turn: (name, to) => sandbox.turn(name, to), now: () => sandbox.clock.now() };
};

/** The dollars with which bots can be started. */
export const freeDollars = async () => {
  const balances = await firstValueFrom(
    question(`${hosts().balanceApiHostV2}/balances_full`, {}, { authType: AuthType.FullToken }),
  );
  const [account] = recordsOf(dataOf(dataOf(balances).bot_account).detail);
  // NaN if the account lists no USDT, not 0.
  return Number(recordsOf(account?.list).find(({ coin }) => coin === 'USDT')?.free);
};

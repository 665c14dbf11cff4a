/*
 * Sends a market order to a sandbox exchange, with a host setting that either lacks or already
 * contains the start of the API path, and expects a created order both times.
 */
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { hosts } from '@/network/request/requests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { postCustomOrder } from './postOrder';

// Some servers' host setting already contains the first part of the path.
test.each(['', '/apis/fapi/v2'])('sends orders to the right URL if the host ends in "%s"', async (ending) => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  // The dependencies are set twice: the sandbox's hosts are read after the first call, and the
  // second one passes them on with only `futureApiHostV2` changed.
  const sandboxHosts = hosts();
  const futureApiHostV2 = sandboxHosts.futureApiHostV2 + ending;
  setDependenciesForTests(sandbox.origin, {
    ...signedIn,
    getRunTimeHost: () => ({ ...sandboxHosts, futureApiHostV2 }),
  });
  const order = { symbol: 'BTC.PERP/USDT', side: 'BUY', type: 'MARKET', position_side: 'BOTH' };
  expect(await firstValueFrom(postCustomOrder({ ...order, spending: '500' }))).toHaveProperty('id');
});

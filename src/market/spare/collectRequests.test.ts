/*
 * Runs the favourites requests against a local sandbox server, signed in, and checks that adding
 * and removing pairs shows in the lists read back.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { memeCoins } from '../../../sandbox/market/coins';
import { startSandbox } from '../../../sandbox/startSandbox';
import { addMemeCollect, allCollectList, memeCollectList, removeMemeCollect } from './collectRequests';

test('stores favourites of all markets, and lists those of the meme coin market separately', async () => {
  const sandbox = await startSandbox();
  // Has to precede the requests, which take their host from these dependencies.
  setDependenciesForTests(sandbox.origin, signedIn);
  const sol = { base: 'SOL', quote: 'USDT' };
  const meme = { base: memeCoins[0]?.name ?? '', quote: 'USDT' };
  await firstValueFrom(addMemeCollect([sol, meme]));
  // The user's default favourites follow.
  expect((await firstValueFrom(allCollectList())).slice(0, 2)).toMatchObject([sol, meme]);
  // `toMatchObject` also compares the length of arrays, so this fails if SOL is listed too.
  expect(await firstValueFrom(memeCollectList())).toMatchObject([meme]);
  await firstValueFrom(removeMemeCollect(meme));
  expect(await firstValueFrom(memeCollectList())).toEqual([]);
  await sandbox.close();
});

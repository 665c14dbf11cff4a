/*
 * Checks the list that an update sends to the server, with both network methods mocked.
 */
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { updateManagedTokenList } from './managedTokens';
import { WALLET_FIXED_TOKEN_LIST } from './records/tokens';

const [visibleToken, hiddenToken, addedToken] = ['1', '2', '3'].map((digit) => `0x${digit.repeat(40)}`) as [
  string,
  string,
  string,
];

test('sends the whole list when a token is hidden, without the tokens that are always listed', async () => {
  // All requests are mocked, so the address isn't used.
  setDependenciesForTests('http://127.0.0.1:9');
  const tokens = [...WALLET_FIXED_TOKEN_LIST, visibleToken, hiddenToken].map((address) => ({
    address,
    hidden: false,
  }));
  // Every GET returns this list, in which the two tokens after the fixed ones are visible.
  vi.spyOn(Network, 'get').mockReturnValue(of({ tokens }));
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({}));
  await updateManagedTokenList([
    { token_address: hiddenToken, hidden: true },
    { token_address: addedToken, hidden: false },
  ]);
  // The hidden token keeps its place, as setting an existing key of a `Map` doesn't move it. The
  // new token comes last, and the fixed ones are left out before the changes are applied.
  expect(post.mock.lastCall?.[0].data).toEqual({
    tokens: [
      { token_address: visibleToken, hidden: false },
      { token_address: hiddenToken, hidden: true },
      { token_address: addedToken, hidden: false },
    ],
  });
});

import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import * as sections from '@/wallet/balances/sections';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { SpotAssets } from './SpotAssets';

test.each([
  ['an empty account', [], 'You hold no coins to trade with yet'],
  ['an account that the server could not load', ['bot_account'], undefined],
])('%s is called empty only if that is known', (_, circuit_breaker_tag, text) => {
  signInForTests('http://localhost', signedIn);
  vi.spyOn(sections, 'useBalancesFullSectionList').mockReturnValue(
    sections.mergeData({ bot_account: { detail: [] }, circuit_breaker_tag }),
  );
  render(<SpotAssets />);
  expect(screen.queryByText(/^You hold/)?.textContent).toBe(text);
});

test('lists meme coins, which the servers group separately', async () => {
  signInForTests('http://localhost', signedIn);
  const list = [{ coin: 'DOGE', assets: '5', free: '5' }];
  vi.spyOn(sections, 'useBalancesFullSectionList').mockReturnValue(
    sections.mergeData({ bot_account: { detail: [{ type: 'snar_low', list }] } }),
  );
  render(<SpotAssets />);
  expect(await screen.findByText('DOGE')).toBeTruthy();
  expect(screen.queryByText(/^You hold/)).toBeNull();
});

/*
 * Checks when the list of spot balances may say that it is empty, and how it shows and masks meme
 * coins. The hook that supplies the balances is mocked, but its value still comes from the real
 * `mergeData`, so the grouping of sections is tested along with the component.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { toggleAmounts } from '@/base/currency/hiddenAmounts';
import * as sections from '@/wallet/balances/sections';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { SpotAssets } from './SpotAssets';

/**
 * A spot section that is known to be empty, so that only the meme section without a `list` leaves
 * the result open.
 */
const noCoins = { type: 'spot', list: [] };

test.each([
  ['an empty account', {}, 'You hold no coins to trade with yet'],
  ['an account that the server could not load', { circuit_breaker_tag: ['bot_account'] }, undefined],
  [
    'an account whose meme coins are unknown',
    { bot_account: { detail: [noCoins, { type: 'snar_low' }] } },
    undefined,
  ],
  ['an account as of the last start', { isStored: true }, undefined],
])('%s is called empty only if that is known', (_, snapshot, text) => {
  signInForTests('http://localhost', signedIn);
  // `snapshot` is spread last, so its `bot_account` replaces the empty default.
  vi.spyOn(sections, 'useBalancesFullSectionList').mockReturnValue(
    sections.mergeData({ bot_account: { detail: [] }, ...snapshot }),
  );
  render(<SpotAssets />);
  // Without a match, `queryByText` returns null, and `?.` turns that into the expected
  // `undefined`.
  expect(screen.queryByText(/^You hold/)?.textContent).toBe(text);
});

test('lists meme coins, which the servers group separately, and masks hidden balances', async () => {
  signInForTests('http://localhost', signedIn);
  const list = [{ coin: 'DOGE', assets: '5.25', free: '5.25' }];
  vi.spyOn(sections, 'useBalancesFullSectionList').mockReturnValue(
    sections.mergeData({ bot_account: { detail: [{ type: 'snar_low', list }] } }),
  );
  render(<SpotAssets />);
  expect(await screen.findByText('DOGE')).toBeTruthy();
  expect(screen.queryByText(/^You hold/)).toBeNull();
  // The balance, and the available part of it.
  expect(screen.getAllByText('5.25')).toHaveLength(2);
  act(toggleAmounts);
  // The setting outlives the test, so it is toggled back even if the last check fails.
  onTestFinished(() => act(toggleAmounts));
  expect(screen.queryAllByText('5.25')).toEqual([]);
});

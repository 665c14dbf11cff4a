/*
 * Checks the referral pages at two depths. The hooks that compute figures are rendered alone with
 * the fixed records below, while whole pages are opened with `openPageForTests` and operated
 * through roles and visible texts. Every test starts signed in as user '1', without a referral
 * code in the sign-in data. The tests of the link list replace `Network.get` before they open the
 * page, so that its first requests already get the prepared answers.
 */
import { act, renderHook, screen, waitFor, within } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import type { BaseInfo, LevelInfo } from '@/rewards/referrals/rebateRecords';
import InvitationMaterials from './InvitationMaterials';
import InvitationLinkListPage from './links/InvitationLinkListPage';
import { useDisplayRate, useInvitationData } from './overview/figures';

// In the server's fields, `prep` stands for perpetual futures, and `trelm` for the on-chain wallet.
const level = (level_ration: string) => ({ current_level_data: { level_ration, trade_total: '1000' } });
/**
 * Rates are fractions in text form: '0.3' is displayed as 30%, and '0.125' as 12.5%. The '0' of
 * `trelm` is why the sheet for a new link has two sliders and not three.
 */
const levelInfo: LevelInfo = { user_tag: '30', spot: level('0.3'), prep: level('0.125'), trelm: level('0') };
const sums = {
  rebate_total: '5',
  spot_trade_total: '100',
  prep_trade_total: '20.1',
  invite_count: 9,
  invite_deposit_count: 3,
  invite_rebate_count: 2,
};
/**
 * Yesterday's record holds that day's own figures, not earlier totals. With the same `sums` in
 * both, a subtraction would give 0, but the expected change of '$5.00' is '+$5.00'.
 */
const baseInfo: BaseInfo = {
  current: { ...sums, prep_bot_trade_total: '0.2', invite_deposit_count_all: 7 },
  yesterday: { ...sums, prep_bot_trade_total: undefined, invite_rebate_count: 0 },
};

beforeEach(() => {
  setDependenciesForTests('http://localhost');
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
});
afterEach(() => {
  // The last test needs an account without a code, while the one before it signs in with 'OWN1'.
  dispatch(AccountAction.signOut);
  // Puts the real `Network` methods back, so that prepared answers don't reach the next test.
  vi.restoreAllMocks();
});

test('shows the results of invitations with yesterday’s changes', () => {
  const { amountD, countD } = renderHook(() => useInvitationData(baseInfo)).result.current;
  // Joining both lists also checks the order and the number of the figures.
  const values = [...amountD, ...countD].map(({ value, diffValue }) => [value, diffValue]);
  expect(values).toEqual([
    ['$5.00', '+$5.00'],
    ['$100.00', '+$100.00'],
    // 20.1 and 0.2 of bots. The volume of bots is missing for yesterday.
    ['$20.30', '+$20.10'],
    ['9', '+9'],
    // Friends with a deposit: all, and recent ones.
    ['7/3', undefined],
    // Friends who have traded: none was added yesterday.
    ['2', undefined],
  ]);
});

test('shows rates with all decimals, and an unknown rate of bots as "--"', () => {
  // `levelInfo` has no rate for bots, hence the "--" after the slash.
  const { spot, futures } = renderHook(() => useDisplayRate(levelInfo)).result.current;
  // The second row of each product contains the rate.
  expect([spot[1]?.value, futures[1]?.value]).toEqual(['30%', '12.5%/--']);
});

test('creates a link that passes a part of the user’s rate on to friends', async () => {
  // The request for rates is recognized by the end of its URL, and other GET requests receive an
  // empty list. `as never` lets these partial answers pass the type check.
  vi.spyOn(Network, 'get').mockImplementation(
    ({ url }) => of(url.endsWith('rebate_full') ? { rebate_level: levelInfo } : { list: [] }) as never,
  );
  const post = vi.spyOn(Network, 'post').mockImplementation(() => of({ share_code: 'NEW' }) as never);
  const user = await openPageForTests(
    { Home: () => 'Home', InvitationLinkListPage },
    'InvitationLinkListPage',
  );
  const createButton = screen.getByRole('button', { name: 'Create a link' });
  // The button can be on the page while still disabled. A missing attribute counts as enabled
  // here.
  await waitFor(() => expect(createButton.getAttribute('aria-disabled')).not.toBe('true'));
  await user.click(createButton);
  const slider = await screen.findByRole('slider', { name: 'Spot: what friends get' });
  // Products without a rate have no slider.
  expect(screen.getAllByRole('slider')).toHaveLength(2);
  // Keys go to the focused element, so the slider needs the focus before PageUp is pressed.
  slider.focus();
  // Moves the slider by 10 percentage points.
  await user.keyboard('{PageUp}');
  // Friends go from 0 to 10%, and the user keeps the rest of the 30%: 30 - 10 = 20. The request
  // below carries the 10% as '0.1', and '0' for the untouched futures slider.
  await screen.findByText('You 20%, friends 10%');
  await user.click(within(document.body).getByRole('button', { name: 'Create the link' }));
  // The request may start after the click has ended, so `post.mock.calls` is read after this wait.
  await waitFor(() => expect(post).toHaveBeenCalled());
  // Shares of the friends, as fractions: for spot and for futures trading.
  expect(post.mock.calls[0]?.[0].data).toEqual({ remark: '', param_ratio: '0.1', prep_param_ratio: '0' });
});

test('a link without a code can’t be shared, and the default one uses the code of the account', async () => {
  dispatch(AccountAction.signIn, { userId: '1', accounts: [], referralCode: 'OWN1' });
  // Neither link has a `share_code`. The default one falls back to 'OWN1', which leaves one
  // "Share" button for two links.
  const list = [{ default: 1 }, { default: 0, remark: 'Friends' }];
  vi.spyOn(Network, 'get').mockImplementation(
    ({ url }) => of(url.endsWith('rebate_full') ? { rebate_level: levelInfo } : { list }) as never,
  );
  await openPageForTests({ Home: () => 'Home', InvitationLinkListPage }, 'InvitationLinkListPage', {});
  expect(await screen.findByText('Friends')).toBeTruthy();
  expect(screen.getByText('OWN1')).toBeTruthy();
  // Only the default link has a code.
  expect(screen.getAllByRole('button', { name: 'Share' })).toHaveLength(1);
});

test('invitation texts can only be shared with the user’s code', async () => {
  await openPageForTests({ Home: () => 'Home', InvitationMaterials }, 'InvitationMaterials', {});
  const [share] = await screen.findAllByRole('button', { name: 'Share' });
  expect(share?.getAttribute('aria-disabled')).toBe('true');
  // `act` lets React finish rendering before the attribute is read. The same element is read
  // twice, so the button must stay mounted when the code arrives.
  act(() => dispatch(AccountAction.refreshReferralCode, { referralCode: 'OWN1' }));
  expect(share?.getAttribute('aria-disabled')).not.toBe('true');
});

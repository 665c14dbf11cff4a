/*
 * Checks the referral code without a server, from plain calculations up to whole changes. The
 * first tests pass handmade records to functions that only compute: the split of rates, the order
 * of codes and months, daily totals and error texts. The last two run a creation and an update of
 * a code through the real change steps, with spies in place of `Network` methods. Setup before
 * each test and restoring after it keep the spies of one test out of the next.
 */
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { NothingSentError } from '@/change/NothingSentError';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { splitRates } from './rates';
import type { LevelInfo, RebateDay, ShareCode } from './rebateRecords';
import { defaultCodeFirst } from './rebates';
import { accumulateRebates } from './rebateTotals';
import { createShareCode, parseRebateError, updateShareCode } from './shareCodes';
import { byMonth } from './statistics';

beforeEach(() => {
  setDependenciesForTests('http://localhost');
  // `reportCodeOutcome` calls this after a change that may have succeeded. The spy replaces the
  // real refresh, and lets the last test check for the call.
  vi.spyOn(AccountManager.shared, 'refreshReferralCode').mockReturnValue();
});
afterEach(() => vi.restoreAllMocks());

// `prep` stands for futures, `trelm` for on-chain trading.
const level = (level_ration: string) => ({ current_level_data: { level_ration, trade_total: '0' } });
/**
 * Rates are texts, which decimals read exactly. With plain numbers, 0.29 * 100 is
 * 28.999999999999996, so rounding down would give 0.28.
 */
const levelInfo: LevelInfo = { user_tag: '30', spot: level('0.3'), prep: level('0.29'), trelm: level('0.1') };

// For 0.025, 0.3 - 0.025 = 0.275 is cut to 0.27. For 0.4, the difference of -0.1 is raised to 0.
test.each([
  ['0.1', 0.2],
  // Only the result is rounded down, not both shares.
  ['0.025', 0.27],
  [undefined, 0.3],
  // The user's level has dropped since the share was set.
  ['0.4', 0],
])('of a rate of 30%%, a friend’s share of %s leaves %s to the user', (param_ratio, expectedShare) => {
  // Results follow the order of `products`. `param_ratio` is the share for spot alone, so the
  // other products keep their whole rate for the user.
  const [spot, futures, onChain] = splitRates(levelInfo, { param_ratio });
  expect(spot).toMatchObject({ userShare: expectedShare, friendsShare: param_ratio ?? 0 });
  // The rate of futures bots is missing here, so they are left out.
  expect([futures, onChain]).toMatchObject([{ userShare: 0.29 }, { rateField: 'trelm', userShare: 0.1 }]);
});

const code = (share_code: string, changedFields: Partial<ShareCode> = {}): ShareCode => ({
  param_ratio: undefined,
  prep_param_ratio: undefined,
  prep_bot_param_ratio: undefined,
  trelm_param_ratio: undefined,
  default: undefined,
  client_order_id: undefined,
  share_code,
  remark: '',
  invite_count: 0,
  trade_count: 0,
  rebate_total: '0',
  create_time: 0,
  ...changedFields,
});

// A `default` of 0 counts like a missing one. Without a default code, B stays before A: nothing is
// sorted by name.
test.each([
  [
    [code('A', { default: 0 }), code('B'), code('C', { default: 1 })],
    ['C', 'A', 'B'],
  ],
  [
    [code('B'), code('A')],
    ['B', 'A'],
  ],
])('puts the default code first and keeps the order of the others', (codes, order) => {
  expect(defaultCodeFirst(codes).map(({ share_code }) => share_code)).toEqual(order);
});

test('sorts months by date, newest first', () => {
  // Compared as text, newest first, "3/2023" would lead and "1/2024" come last, so the year has to
  // count before the month.
  const months = ['12/2023', '1/2024', '3/2023'].map((date_time) => ({ date_time }));
  expect(byMonth(months).map(({ date_time }) => date_time)).toEqual(['1/2024', '12/2023', '3/2023']);
});

test('accumulates rebates by day, with bots as futures and without gaps', () => {
  // The total is fixed, so the values passed as `kinds` must add up to 1.5 to match it: the two
  // sums are accumulated separately.
  const day = (date: string, ...kinds: RebateDay['kinds']) => ({ date, total: '1.5', kinds });
  const history = [
    day(
      '2026-02-27',
      { rebate_type: 'PERPETUAL', value: '1' },
      { rebate_type: 'PERPETUAL_BOT', value: '0.5' },
    ),
    day('2026-03-01', { rebate_type: 'SPOT', value: '1.5' }),
  ];
  // The history starts a day before the first rebate. `kinds`: spot, leveraged tokens, futures, dual investments, arbitrage.
  expect(accumulateRebates(history, '2026-03-02')).toEqual([
    { date: '2026-02-26', total: 0, kinds: [0, 0, 0, 0, 0] },
    { date: '2026-02-27', total: 1.5, kinds: [0, 0, 1.5, 0, 0] },
    { date: '2026-02-28', total: 1.5, kinds: [0, 0, 1.5, 0, 0] },
    { date: '2026-03-01', total: 3, kinds: [1.5, 0, 1.5, 0, 0] },
    { date: '2026-03-02', total: 3, kinds: [1.5, 0, 1.5, 0, 0] },
  ]);
  // Without a first rebate there is no day to start from, so not even days with 0 are returned.
  expect(accumulateRebates([], '2026-03-02')).toEqual([]);
});

// The translation function returns the id itself, so known codes, as number or text, appear as
// text ids. Code 400 has no text of its own and falls back to code and message.
test.each([
  [undefined, 'rebate_error_unknown'],
  ['no', 'no'],
  [{ code: 501003 }, 'rebate_create_error_501003'],
  [{ code: '501003' }, 'rebate_create_error_501003'],
  [{ code: 400, message: 'bad' }, '400: bad'],
  [new NothingSentError('Look again'), 'Look again'],
])('the error %j is shown as %s', (error, text) => {
  expect(parseRebateError((id) => id, error)).toBe(text);
});

test('creates a code once if the response is lost, and finds it by the request id', async () => {
  const codes: ShareCode[] = [code('OLD')];
  // `once` carries the request id, which the new entry gets as its `client_order_id`, the field by
  // which `findNewCode` recognizes it. The entry is added before the error is thrown, as if only
  // the response were lost.
  const post = vi.spyOn(Network, 'post').mockImplementation(({ data, once: requestId }) => {
    codes.push(code('NEW', { ...Object(data), client_order_id: String(requestId), create_time: Date.now() }));
    return throwError(() => ({ isUnknown: true }));
  });
  vi.spyOn(Network, 'get').mockImplementation(() => of({ list: codes }) as never);
  const outcome = await createShareCode({ remark: 'club', param_ratio: '0.1' });
  expect(outcome).toMatchObject({ status: 'accepted', reply: { share_code: 'NEW', param_ratio: '0.1' } });
  // A second call would mean that the creation was sent again instead of being looked up in the
  // list.
  expect(post).toHaveBeenCalledTimes(1);
});

test('an update sends only the changed fields', async () => {
  const post = vi.spyOn(Network, 'post').mockImplementation(() => of(code('A')) as never);
  // With `default` set, `updateShareCode` has no precondition to check, so the codes aren't loaded
  // before sending.
  await updateShareCode(code('A'), { default: 1 });
  expect(post.mock.calls[0]?.[0].data).toEqual({ share_code: 'A', default: 1 });
  // The app shows the default code as the user's referral code.
  expect(AccountManager.shared.refreshReferralCode).toHaveBeenCalled();
});

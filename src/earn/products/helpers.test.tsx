import { renderHook } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { useUserRate } from '@/earn/coupons/useUserRate';
import { areTransactionsPausedAt } from '@/earn/money/forbiddenHours';
import { useFsaActivityPeriod, useFinanceProfitDisplay, remainTime } from '@/earn/spare/products';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import {
  isProductAutoRebalancing,
  isProductCompositeAndIncludeStakingRewards,
  isProductNewUser,
} from './attributes';
import { questionnaireLink } from './earnSettings';
import { earnConfig } from './productQueries';

test.each([
  // The string "0" is a value; the number 0 means that there is none.
  ['0', '+0'],
  [0, '-'],
  ['', '-'],
  [undefined, '-'],
  ['-1.5', '-1.5'],
  ['1234.567', '+1,234.56'],
])('shows the profit %j as %s', (value, profitText) => {
  expect(renderHook(() => useFinanceProfitDisplay(value)).result.current).toBe(profitText);
});

test.each([
  [undefined, undefined],
  // -1: a deadline that has passed.
  [-1, ''],
  [30 * minute, 'soon'],
  [90 * minute, 'hour 1'],
  [25 * 60 * minute, 'day 1'],
])('shows the remaining time %j as %j', (remainingTime, text) => {
  const translate = (id: string, values = {}) => [id, ...Object.values(values)].join(' ');
  // 100 ms more, as time passes until the text is calculated.
  const deadline = remainingTime === undefined ? undefined : now() + remainingTime + 100;
  expect(remainTime(remainingTime === -1 ? now() - 1 : deadline, translate, 'day', 'hour', 'soon')).toBe(
    text,
  );
});

test.each([
  ['{"en":"e","zh-TW":""}', 'zh-TW', 'e'],
  ['{"en":"e","zh-CN":"c"}', 'zh-CN', 'c'],
  // Only Chinese has its own questionnaire: all other languages use the English one.
  ['{"en":"e","ja":"j"}', 'ja', 'e'],
  ['not JSON', 'en', undefined],
  [undefined, 'en', undefined],
])('selects the questionnaire of %s in %s: %s', (links, locale, link) => {
  expect(questionnaireLink(links, locale)).toBe(link);
});

test('an activity starts with its first millisecond', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  setDependenciesForTests('http://localhost');
  const get = vi.spyOn(Network, 'get');
  // `key` selects the cached response, `activities` is the response of the server.
  const periodOf = (key: string, ...activities: object[]) => {
    get.mockReturnValue(of(activities));
    // Active, and without the user's access token.
    return renderHook(() => useFsaActivityPeriod(true, false, key)).result.current;
  };
  const running = { begin_at: now(), end_at: now() + 1 };
  expect(periodOf('spring', running)).toMatchObject({ isInActivityPeriod: true, loading: false });
  expect(periodOf('none')).toMatchObject({ isInActivityPeriod: false, isBefore: false, loading: false });
  vi.useRealTimers();
});

test.each([
  [undefined, 0.1],
  ['expected_apr', 0.12],
])('with the setting %s, an arbitrage product shows a rate of %s', (mode, rate) => {
  setDependenciesForTests('http://localhost');
  void queries.drop(earnConfig.key);
  vi.spyOn(Network, 'get').mockReturnValue(of({ product_card_apr_display_mode: mode }));
  const rateOf = renderHook(() => useUserRate('fsArbitrageV2')).result.current;
  // The server sends percentages; the rate of the product is a fraction.
  const rates = { twenty_four_hour_apr: '10', product_funding_rate: { expected_apr: '12' } };
  expect(
    rateOf({ product_id: '1', product_name: '', coin: 'USDT', lock_days: 0, ...rates })?.toNumber(),
  ).toBe(rate);
});

test('transactions are blocked for a minute before and after midnight UTC', () => {
  const midnight = Date.UTC(2026, 0, 2);
  // Requests are expected to arrive after 2 seconds, so the pause starts and ends that much earlier.
  const pausedStates = [-63, -61, 0, 57, 59].map((second) =>
    areTransactionsPausedAt(midnight + second * 1000),
  );
  expect(pausedStates).toEqual([false, true, true, true, false]);
});

test('recognises products for new users, and those that show staking rewards', () => {
  // Products without attributes.
  expect([isProductAutoRebalancing(undefined), isProductNewUser(undefined)]).toEqual([false, false]);
  expect(isProductNewUser(['newUser'])).toBe(true);
  const product = { product_id: '1', product_name: '', coin: 'USDT', lock_days: 0 };
  const composite = { ...product, include_additional_staking_reward: true };
  expect(isProductCompositeAndIncludeStakingRewards(composite)).toBe(true);
  // A part of a portfolio doesn't show them, as the portfolio does.
  expect(isProductCompositeAndIncludeStakingRewards({ ...composite, parent_composite_group_id: '9' })).toBe(
    false,
  );
});

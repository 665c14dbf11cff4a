/*
 * Checks what the banner request sends and which answers it drops, then how the guide's activity
 * is picked by language and kept. Network calls are replaced by spies that answer with fixed data,
 * so the tests need no server.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useShowGuideActivity } from '@/home/guide/useShowGuideActivity';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { getActivityBannerLatest } from './activityBanner';

beforeEach(() => {
  localStorage.clear();
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
});
// Puts the real `Network` methods back, so that a spy of one test can't answer in the next.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('requests banners with the sign-up time in seconds, and omits banners without a text', () => {
  const get = vi
    .spyOn(Network, 'get')
    .mockReturnValue(of({ top_banner_list: [{ banner_id: 1, title: '' }] }));
  // Collects what each request emits. `of` emits synchronously, so both answers are here as soon
  // as the calls return.
  const banners: unknown[] = [];
  const ask = (isLogin: boolean, createTime?: number) =>
    getActivityBannerLatest({ isLogin, createTime, app_lang: 'en' }).subscribe((received) =>
      banners.push(received),
    );
  ask(true, 1_719_532_800_999);
  // A guest has no sign-up time, so neither `reg_time` nor access rights are expected.
  ask(false);
  expect(get.mock.calls.map(([{ data, authType }]) => [data, authType])).toEqual([
    [{ app_lang: 'en', reg_time: 1_719_532_800 }, AuthType.Access],
    [{ app_lang: 'en' }, AuthType.None],
  ]);
  // Two empty lists, not an empty array: a dropped banner still leaves an answer for each request.
  expect(banners).toEqual([[], []]);
});

test.each([
  ["the activity in the user's language", { en: { title: 'Hello' }, default: { title: 'Hi' } }, 'Hello'],
  ['the activity in the default language', { de: { title: 'Hallo' }, default: { title: 'Hi' } }, 'Hi'],
  ['nothing', { de: { title: 'Hallo' } }, undefined],
])('shows newcomers %s', async (_, file, title) => {
  vi.spyOn(Network, 'getCDN').mockReturnValue(of(file));
  const { result, rerender } = renderHook(useShowGuideActivity, { initialProps: true });
  // Without this wait, the case that expects no title would pass before the file has been read.
  await waitFor(() => expect(result.current.loading).toBe(false));
  expect(result.current.activityData?.title).toBe(title);
  // The argument is `enabled`, which is false while another page is open. The loaded activity must remain.
  rerender(false);
  expect(result.current.activityData?.title).toBe(title);
});

/*
 * Drives the language for announcements through a start, a change, a second start and a reset,
 * comparing the slice with storage.
 */
import { expect, test } from 'vitest';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { changeFeedNoticeLang, feedNoticeLang, initFeedNoticeLang } from './feedNoticeLang';

test('restores the language for announcements at start, until the user returns to the app’s language', () => {
  // Reads storage anew at each call, so it sees what the effect wrote.
  const stored = () => StorageUtils.getString(LocalStorageKey.FEED_NOTICE_LANG_STRING);
  initFeedNoticeLang();
  // An empty text stands for the app's language.
  expect(feedNoticeLang.read()).toBe('');
  changeFeedNoticeLang('zh-TW');
  expect(stored()).toBe('zh-TW');
  // Simulates a restart with another stored language.
  StorageUtils.setString(LocalStorageKey.FEED_NOTICE_LANG_STRING, 'ja');
  initFeedNoticeLang();
  expect(feedNoticeLang.read()).toBe('ja');
  // Resetting stores an empty text rather than removing the key.
  changeFeedNoticeLang('');
  expect([feedNoticeLang.read(), stored()]).toEqual(['', '']);
});

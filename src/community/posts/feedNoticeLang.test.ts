import { expect, test } from 'vitest';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { changeFeedNoticeLang, feedNoticeLang, initFeedNoticeLang } from './feedNoticeLang';

test('the language of notices is kept from start to start, until it is the app’s again', () => {
  const stored = () => StorageUtils.getString(LocalStorageKey.FEED_NOTICE_LANG_STRING);
  initFeedNoticeLang();
  expect(feedNoticeLang.read()).toBe('');
  changeFeedNoticeLang('zh-TW');
  expect(stored()).toBe('zh-TW');
  StorageUtils.setString(LocalStorageKey.FEED_NOTICE_LANG_STRING, 'ja');
  initFeedNoticeLang();
  expect(feedNoticeLang.read()).toBe('ja');
  changeFeedNoticeLang('');
  expect([feedNoticeLang.read(), stored()]).toEqual(['', '']);
});

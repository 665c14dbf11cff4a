/*
 * Keeps the language chosen for announcements in a slice and mirrors it to storage: a change is
 * dispatched, the reducer replaces the value, and the effect started by `initFeedNoticeLang`
 * writes it.
 */
import { filter, ignoreElements, tap } from 'rxjs';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { type Action, actionName, defineSlice, dispatch, isAction, runEffect } from '@/base/store/store';
import { StorageUtils } from '@/network/store/StorageUtils';

const { FEED_NOTICE_LANG_STRING } = LocalStorageKey;
const FEED_NOTICE_LANG_CHANGED = actionName<string>('FEED_NOTICE_LANG_CHANGED');

export const feedNoticeLangReducer = (lang: string, action: Action): string =>
  isAction(action, FEED_NOTICE_LANG_CHANGED) ? action.data : lang;

/** Locale of announcements, such as "en". Empty for the app's own language. */
export const feedNoticeLang = defineSlice('feedNoticeLang', '', feedNoticeLangReducer);

export const changeFeedNoticeLang = (lang: string) => dispatch(FEED_NOTICE_LANG_CHANGED, lang);

/** Restores the stored language, and stores later changes. */
export const initFeedNoticeLang = () => {
  // Dispatched before the effect below starts, so that effect doesn't write the restored value
  // back. A missing value becomes an empty text.
  changeFeedNoticeLang(StorageUtils.getString(FEED_NOTICE_LANG_STRING) ?? '');
  // Stores the slice's value, not the action's, so the reducer must run first.
  runEffect((actions) =>
    actions.pipe(
      filter((action) => isAction(action, FEED_NOTICE_LANG_CHANGED)),
      tap(() => StorageUtils.setString(FEED_NOTICE_LANG_STRING, feedNoticeLang.read())),
      ignoreElements(),
    ),
  );
};

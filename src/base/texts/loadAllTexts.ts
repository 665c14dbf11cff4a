import { Constants } from '@/platform/constants';
import { withinTime } from '@/network/withinTime';
import { createAppLangInfo } from './createAppLangInfo';
import { localeData } from './localeData';
import { putInForce } from './putInForce';

const load = async () => {
  if (!localeData.read().isFirst) return;
  const wanted = withinTime(createAppLangInfo(Constants.locale));
  // Where only the user's own language is missing, the app goes on in English.
  const info = await wanted.catch(() => withinTime(createAppLangInfo('en')));
  // The user may have chosen another language by now, which came whole.
  if (!localeData.read().isFirst) return;
  Constants.locale = info.locale;
  putInForce(info);
};

let loading: Promise<void> | undefined;

/** The first page comes with its own texts only: whatever is opened from there on waits for all others. */
export const loadAllTexts = (): Promise<void> =>
  (loading ??= load().finally(() => {
    loading = undefined;
  }));

import type { Translate } from '@/base/texts/translate';

/** Formats the seconds until an account is unlocked, such as "30 minutes" or "2 hours". */
export const lockTimeText = (translate: Translate, seconds: number): string => {
  const minutes = Math.max(1, Math.ceil(seconds / 60));
  if (minutes % 60) return translate('account_lock_minutes', { count: minutes });
  return translate('account_lock_hours', { count: minutes / 60 });
};

/*
 * Combines the sections of the assets page with a manual refresh, whose progress is kept apart
 * from the regular updates.
 */
import { useState } from 'react';
import { finalize } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { toastError } from '@/component/toast/toast';
import { RefreshBalancesFullObservable } from './fullBalance';
import { useBalancesFullSectionList } from './sections';

/** Data of the assets page: sections, totals and prices, updated while the page is visible. */
export const useMainAccountDetail = () => {
  const locale = useLocale();
  const sections = useBalancesFullSectionList(locale, usePageActive());
  const [refreshing, setRefreshing] = useState(false);
  const onRefresh = () => {
    // `finalize` runs after success and failure alike, so an error also ends the refreshing state,
    // besides being shown as a toast.
    setRefreshing(true);
    RefreshBalancesFullObservable(locale)
      .pipe(finalize(() => setRefreshing(false)))
      .subscribe({ error: toastError });
  };
  return { detail: sections, refreshing, onRefresh };
};

import { useEffect, useRef } from 'react';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';

const explain = async () => (await import('./explained')).openExplanation();

/** Explains the one-click form when it takes the place of the other one: once, and not to who begins with it. */
export const useExplainedOnce = (isOneClick: boolean) => {
  const before = useRef(isOneClick);
  useEffect(() => {
    const isNew = isOneClick && !before.current;
    before.current = isOneClick;
    if (!isNew || GetAppPreferences('oneClickExplained')) return;
    SetAppPreferences('oneClickExplained', true);
    void explain();
  }, [isOneClick]);
};

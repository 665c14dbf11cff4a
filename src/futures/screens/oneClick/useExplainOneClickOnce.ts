import { useEffect, useRef } from 'react';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';

const explain = async () => (await import('./explanationSheet')).openExplanation();

/** Explains the one-click form once, when the user switches to it. Not shown if the page opens with it. */
export const useExplainOneClickOnce = (isOneClick: boolean) => {
  const wasOneClick = useRef(isOneClick);
  useEffect(() => {
    const hasSwitched = isOneClick && !wasOneClick.current;
    wasOneClick.current = isOneClick;
    if (!hasSwitched || GetAppPreferences('oneClickExplained')) return;
    SetAppPreferences('oneClickExplained', true);
    void explain();
  }, [isOneClick]);
};

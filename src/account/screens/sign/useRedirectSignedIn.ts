import { useEffect, useEffectEvent, useRef } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { leaveSignPages } from '@/account/state/signPages';

/** Redirects signed-in users, who may open a sign-in page by a bookmark or the browser's back button. */
export const useRedirectSignedIn = () => {
  const { isInitialized, userId } = useAccountInfo();
  /** Checked only once, as users who sign in from this page are redirected at the end of the sign-in. */
  const isChecked = useRef(false);
  const redirectOnce = useEffectEvent(() => {
    if (isChecked.current) return;
    isChecked.current = true;
    if (userId) leaveSignPages();
  });
  useEffect(() => {
    if (isInitialized) redirectOnce();
  }, [isInitialized]);
};

import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import type { SignNavigation } from '@/account/state/signNavigation';
import { navigationContainerRef } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { showKYCLevelGuide } from './showKYCLevelGuide';

/**
 * Renders nothing. Shows the identity verification guide at start if the user is already signed in. After a new sign-in, the
 * sign-in page shows it.
 */
export default function KYCTips({ onDone }: { onDone: () => void }) {
  const str = useStr();
  const locale = useLocale();
  const navigation = useNavigation<SignNavigation>();
  const accountInfo = useAccountInfo();
  const isShown = useRef(false);
  const show = useEffectEvent(() => {
    if (isShown.current) return;
    isShown.current = true;
    // Don't interrupt users who start on another page, for example by a link.
    if (navigationContainerRef.getRootState()?.index !== 0) onDone();
    else showKYCLevelGuide({ str, navigation, accountInfo, locale }, onDone);
  });
  // Set as soon as the stored account is read. `showKYCLevelGuide` skips guests.
  const isInitialized = Boolean(accountInfo.isInitialized);
  useEffect(() => {
    if (isInitialized) show();
  }, [isInitialized]);
  return null;
}

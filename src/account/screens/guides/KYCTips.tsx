import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import type { SignNavigation } from '@/account/state/signNavigation';
import { navigationContainerRef } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { showKYCLevelGuide } from './showKYCLevelGuide';

/**
 * Draws nothing: it shows whoever was signed in when the app started what the identity check is good for. A sign-in shows the
 * same itself.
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
    // Who starts on another page is in the middle of something.
    if (navigationContainerRef.getRootState()?.index !== 0) onDone();
    else showKYCLevelGuide({ str, navigation, accountInfo, locale }, onDone);
  });
  const isKnown = Boolean(accountInfo.isInitialized);
  useEffect(() => {
    if (isKnown) show();
  }, [isKnown]);
  return null;
}

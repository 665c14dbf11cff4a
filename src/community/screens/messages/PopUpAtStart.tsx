import { useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useAppActive } from '@/base/activity/useAppActive';
import { useIsHomeVisible } from '@/base/route/useIsHomeVisible';
import { useLocale } from '@/base/texts/translate';
import { findNextPopUp, getPopupAds, type PopUp } from '@/community/messages/popUps';
import { lazyView } from '@/component/loading/lazyView';
import { Portal } from '@/component/overlay/Portal';
import { useSheets } from '@/component/sheet/appSheet';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { getSessionNumber } from '@/network/user/userChange';

const ActivityInsertModalPage = lazyView(
  async () => (await import('./ActivityInsertModalPage')).ActivityInsertModalPage,
  { name: 'popUp' },
);

/**
 * Shows one pop-up per start above the home page, as soon as nothing else is open. Not shown right after signing in, as that
 * would interrupt the user.
 */
export default function PopUpAtStart() {
  const userId = useAccountInfoUserId();
  const app_lang = useLocale();
  // This number changes when the user signs in or out. No pop-up is shown after that.
  const [session] = useState(getSessionNumber);
  const isHome = useIsHomeVisible() && session === getSessionNumber();
  const hasSheet = useSheets().length > 0;
  const canShow = useAppActive() && isHome && !hasSheet;
  const [popUp, setPopUp] = useState<PopUp>();
  const [isClosed, setClosed] = useState(false);
  const { data } = useQuery({
    key: ['popUps', app_lang],
    queryFn: () => getPopupAds({ authType: userId ? AuthType.Access : AuthType.None, app_lang }),
    enabled: canShow && !popUp,
    staleTime: Infinity,
  });
  const nextPopUp = canShow && !popUp && data ? findNextPopUp(data, userId) : undefined;
  if (nextPopUp) setPopUp(nextPopUp);
  if (!popUp || isClosed || !isHome) return null;
  return (
    <Portal>
      <ActivityInsertModalPage.View data={popUp} userId={userId} onDone={() => setClosed(true)} />
    </Portal>
  );
}

import { useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useAppActive } from '@/base/activity/useAppActive';
import { useHomeInFront } from '@/base/route/useHomeInFront';
import { useLocale } from '@/base/texts/translate';
import { duePopUp, getPopupAds, type PopUp } from '@/community/messages/popUps';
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
 * Lays one activity over the home page, once a run, and never the same one again. It waits until nothing else is open. Nobody
 * gets one right after signing in: they have come for something else.
 */
export default function PopUpAtStart() {
  const userId = useAccountInfoUserId();
  const app_lang = useLocale();
  const [turn] = useState(getSessionNumber);
  const isHome = useHomeInFront() && turn === getSessionNumber();
  const hasSheet = useSheets().length > 0;
  const isFree = useAppActive() && isHome && !hasSheet;
  const [popUp, show] = useState<PopUp>();
  const [isClosed, setClosed] = useState(false);
  const { data } = useQuery({
    key: ['popUps', app_lang],
    ask: () => getPopupAds({ authType: userId ? AuthType.Access : AuthType.None, app_lang }),
    enabled: isFree && !popUp,
    freshFor: Infinity,
  });
  const due = isFree && !popUp && data ? duePopUp(data, userId) : undefined;
  if (due) show(due);
  if (!popUp || isClosed || !isHome) return null;
  return (
    <Portal>
      <ActivityInsertModalPage.View data={popUp} userId={userId} onDone={() => setClosed(true)} />
    </Portal>
  );
}

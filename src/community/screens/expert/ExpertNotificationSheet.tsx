/*
 * Shows one switch per notification type for an expert and saves each change as soon as the switch
 * is flipped. Loaded settings and the changes accepted in this sheet are merged for display, with
 * the loaded ones taking precedence. Until there are settings, a loading or error view with a
 * retry takes the place of the switches.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import type { Expert } from '@/community/people/expert';
import {
  kolNotificationUpdate,
  type ExpertNotifications,
  expertNotificationsLockKey,
  type ExpertNotificationType,
  expertNotificationTypes,
  useKolNotificationStatus,
} from '@/community/people/expertNotifications';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Settings for notifications about an expert. */
export default function ExpertNotificationSheet({ expert, onDone }: { expert: Expert; onDone: () => void }) {
  const st = useStr();
  const { id, followed } = expert;
  // The key is made from the expert's id, so one running change disables all switches of this
  // sheet.
  const isBusy = useBusy(expertNotificationsLockKey(id));
  const { data, error, refetch } = useKolNotificationStatus(id, followed);
  // `data` is loaded again after each change. If the server omits the settings, only those changed here are known.
  const [changedSettings, setChangedSettings] = useState<ExpertNotifications>({});
  // Nothing is remembered unless the status is "accepted", so after any other result the switch
  // keeps showing the previous value.
  const updateSetting = async (type: ExpertNotificationType, push: boolean) => {
    const { status } = await kolNotificationUpdate(id, type, push);
    if (status === 'accepted') setChangedSettings((last) => ({ ...last, [type]: push }));
  };
  return (
    <SheetFrame title={st('kol_pushes')} onClose={onDone}>
      {data ? (
        expertNotificationTypes.map((type) => {
          // Three states are possible: true, false and unknown. If neither source has the type,
          // the switch is drawn as off and ": --" after the title tells this apart from a known
          // off.
          const isOn = data[type] ?? changedSettings[type];
          const title = st(`kol_push_${type}`);
          return (
            <NamedSwitch
              key={type}
              title={isOn === undefined ? `${title}: --` : title}
              value={isOn ?? false}
              disabled={isBusy}
              onChange={(push) => void updateSetting(type, push)}
            />
          );
        })
      ) : (
        <PageLoadingOrError isLoading={!error} error={error} onRetry={refetch} />
      )}
    </SheetFrame>
  );
}

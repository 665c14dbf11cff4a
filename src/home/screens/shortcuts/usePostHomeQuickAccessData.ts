import { useState } from 'react';
import { map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { AuthType } from '@/network/request/AuthType';
import { sendChange } from '@/network/request/requests';
import { applySavedShortcuts, loadShortcuts, requestShortcuts, shortcutsUrl } from './ownShortcuts';
import { promotedVisibilityIn, useHomeQuickForcePushKeys } from './promotedShortcuts';
import { defaultShortcuts } from './shortcutKeys';

interface QuickAccess {
  /** The user's shortcuts in their order. `tag`: key of a shortcut. */
  kingkong_config?: readonly { tag: string }[];
}

export const shortcutsLockKey = 'shortcuts';

/** Saves the shortcuts of the home page: on the server, or for guests on the phone only. */
export const usePostHomeQuickAccessData = () => {
  const st = useStr();
  const userId = useAccountInfoUserId();
  const { editKeys: savePromotedVisibility } = useHomeQuickForcePushKeys();
  const [error, setError] = useState(false);
  const loading = useBusy(shortcutsLockKey);

  /** `keysBeforeEditing`: the user's shortcuts when they began to edit them. */
  const postAccessData = (
    config: QuickAccess,
    keysBeforeEditing: readonly string[],
    onSaved?: () => void,
  ) => {
    setError(false);
    const tags = (config.kingkong_config ?? []).map(({ tag }) => tag);
    return change({
      lockKey: shortcutsLockKey,
      kind: 'home.shortcuts',
      choice: config,
      precondition:
        userId === undefined
          ? noPrecondition('stays on the device')
          : expectUnchanged({
              displayed: keysBeforeEditing.join(),
              load: () => loadShortcuts(userId).pipe(map((keys) => (keys ?? defaultShortcuts).join())),
            }),
      steps: async (choice, { send }) => {
        // Guests have no server record: `applySavedShortcuts` stores theirs on the device.
        if (userId === undefined) return;
        await send(
          (requestId) =>
            sendChange(
              shortcutsUrl(),
              { ...choice },
              { once: requestId, authType: AuthType.AccessAndSpot },
            ).pipe(map(() => true)),
          // After a lost response, the shortcuts on the server show whether they were saved.
          () => requestShortcuts().pipe(map((saved) => (saved?.join() === tags.join() ? true : undefined))),
        );
      },
      onOutcome: (outcome) => {
        if (outcome.status === 'accepted') {
          // The app adds promoted shortcuts to the home page by itself. This stores which ones the user has removed, so that they
          // don't return.
          savePromotedVisibility(promotedVisibilityIn(tags));
          applySavedShortcuts(userId, tags);
          onSaved?.();
        } else setError(outcome.status !== 'stopped');
        reportOutcome(st('trade_changed_success'))(outcome);
      },
    });
  };
  return { loading, error, postAccessData };
};

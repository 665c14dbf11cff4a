/*
 * Sends a new selection of shortcuts through `change`, and updates the phone only once it is
 * accepted. The lock key ties the busy state to the saving, and a failure is kept in `error` until
 * the next attempt.
 */
import { useState } from 'react';
import { map } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { basisNotDeclared } from '@/change/basis';
import { isBusy, useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { reportOutcome } from '@/change/reportOutcome';
import { sendChange } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { useHomeQuickForcePushKeys, visibleIn } from './forcedShortcuts';
import { askShortcuts, shortcutsUrl, takeSaved } from './ownShortcuts';

interface QuickAccess {
  /** The user's shortcuts in their order. `tag`: key of a shortcut. */
  kingkong_config?: readonly { tag: string }[];
}

const lockKey = 'shortcuts';

/** Saves the shortcuts of the home page: on the server, or for guests on the phone only. */
export const usePostHomeQuickAccessData = () => {
  const st = useStr();
  const userId = useAccountInfoUserId();
  const { editKeys } = useHomeQuickForcePushKeys();
  const [error, setError] = useState(false);
  const loading = useBusy(lockKey);

  const postAccessData = (config: QuickAccess = {}, onSaved?: () => void) => {
    // Asks at the moment of the call, whereas `loading` is as old as the last render.
    if (isBusy(lockKey)) return;
    setError(false);
    const tags = (config.kingkong_config ?? []).map(({ tag }) => tag);
    void change({
      lockKey,
      what: 'home.shortcuts',
      choice: config,
      basis: basisNotDeclared,
      // Guests have nothing to send; `tell` stores their selection. For others, the second
      // function compares the server's list with `tags`, including the order: 'a,b' against 'b,a'
      // gives undefined, so it doesn't count as saved.
      steps: async (choice, { send }) => {
        if (userId === undefined) return;
        await send(
          (once) =>
            sendChange(shortcutsUrl(), { ...choice }, { once, authType: AuthType.AccessAndSpot }).pipe(
              map(() => true),
            ),
          () => askShortcuts().pipe(map((saved) => (saved?.join() === tags.join() ? true : undefined))),
        );
      },
      tell: (end) => {
        if (end.end === 'accepted') {
          // Records promoted shortcuts missing from the selection as taken out; otherwise they
          // would be added again.
          editKeys(visibleIn(tags));
          takeSaved(userId, tags);
          onSaved?.();
        } else setError(end.end !== 'stopped');
        reportOutcome(st('trade_changed_success'))(end);
      },
    });
  };
  return { loading, error, postAccessData };
};

import { map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportPostOutcome } from '@/community/reactions/errorTexts';
import { toBoolean, toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
/** Types of notifications about an expert. Add new ones to the result of `readNotifications`, too. */
export const expertNotificationTypes = ['post', 'signal', 'bot'] as const;
export type ExpertNotificationType = (typeof expertNotificationTypes)[number];
/** All types are undefined if the server's list is incomplete. */
export type ExpertNotifications = Partial<Record<ExpertNotificationType, boolean>>;

/** Types that a complete list omits are off. If entries are incomplete, all types are undefined. */
const readNotifications = (id: string): Observable<ExpertNotifications> =>
  sendQuery(`${hosts().kolApiHost}/push_follow`, { kol_id: id }).pipe(
    map((response) => {
      const { list } = toRecordOrEmpty(response);
      const settings = toRecordList(list);
      const isComplete =
        Array.isArray(list) && settings.every(({ type, push }) => toOptionalText(type) && push !== undefined);
      const isOn = (type: ExpertNotificationType) => {
        if (!isComplete) return undefined;
        return settings.some((setting) => setting.type === type && toBoolean(setting.push));
      };
      return { post: isOn('post'), signal: isOn('signal'), bot: isOn('bot') };
    }),
  );

const settingsKey = (id: string) => ['community', 'pushes', id];
export const expertNotificationsLockKey = (id: string) => `community/pushes/${id}`;

/** The user's notification settings for an expert. Loaded only if the user follows the expert. */
export const useKolNotificationStatus = (id: string, isFollowed: boolean) => {
  const userId = useAccountInfoUserId();
  return useQuery({
    key: settingsKey(id),
    queryFn: () => readNotifications(id),
    enabled: isFollowed && userId !== undefined,
  });
};

export const kolNotificationUpdate = (id: string, type: ExpertNotificationType, push: boolean) =>
  change({
    lockKey: expertNotificationsLockKey(id),
    kind: `community.notify/${type}`,
    choice: { kol_id: id, type, push },
    precondition: noPrecondition('sets a switch to the state that the user chose'),
    steps: async (choice, { send }) => {
      await send(
        (requestId) =>
          sendChange(`${hosts().kolApiHost}/push_follow`, choice, { once: requestId }).pipe(map(() => true)),
        // After a lost response: true if the server has changed the setting.
        () => readNotifications(id).pipe(map((current) => (current[type] === push ? true : undefined))),
      );
      await queries.refresh(settingsKey(id));
    },
    onOutcome: reportPostOutcome(),
  });

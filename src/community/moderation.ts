import { useEffect } from 'react';
import { map } from 'rxjs';
import { useAccountInfo, useAccountInfoApiKey, useAccountInfoUserId } from '@/account/state/accountHooks';
import {
  changePermissionInfo,
  defaultPermissionInfo,
  type PermissionInfo,
} from '@/account/state/permissionInfo';
import { usePageActive } from '@/base/activity/usePageActive';
import { defineRecord, type Field, flag } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';

/** The user's rights as a moderator. */
export const usePermissionInfo = (): Partial<PermissionInfo> =>
  useAccountInfo().permissionInfo ?? defaultPermissionInfo;

// The response's fields have the same names as the rights.
const rightNames = Object.keys(defaultPermissionInfo) as (keyof PermissionInfo)[];
const readRights = defineRecord(
  Object.fromEntries(rightNames.map((name) => [name, flag()])) as Record<
    keyof PermissionInfo,
    Field<boolean>
  >,
);

/** Loads the user's rights whenever the page is shown. After an error, the last ones stay. */
export const useFetchPermissionInfo = () => {
  const isVisible = usePageActive();
  const userId = useAccountInfoUserId();
  const keyId = useAccountInfoApiKey()?.key_id;
  useEffect(() => {
    if (!isVisible || !userId || !keyId) return undefined;
    const subscription = requestWithRetry(
      () => sendQuery(`${hosts().kolFApi}/permission_list`).pipe(map(readRights)),
      { name: 'cbPermissionListGetRequest', maxRetryCount: 3 },
    ).subscribe({ next: changePermissionInfo, error: () => {} });
    return () => subscription.unsubscribe();
  }, [isVisible, userId, keyId]);
};

/** Why the user can delete a text: as its author, as a moderator, or as a moderator who can also ban the author. */
export type DeletePermission = 'no' | 'own' | 'moderator' | 'moderatorWithBan';

export const deletePermissionFor = (
  authorId: string,
  userId: string | undefined,
  { feed_delete, feed_delete_for_ban_user }: Partial<PermissionInfo>,
): DeletePermission => {
  if (!userId || !authorId) return 'no';
  if (authorId === userId) return 'own';
  if (!feed_delete) return 'no';
  return feed_delete_for_ban_user ? 'moderatorWithBan' : 'moderator';
};

/** Whether the user can delete a text of this author. */
export const useDeletePermission = (authorId: string): DeletePermission =>
  deletePermissionFor(authorId, useAccountInfoUserId(), usePermissionInfo());

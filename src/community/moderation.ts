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
import { hosts, question } from '@/network/request/ask';
import { requestWithRetry } from '@/network/request/requestWithRetry';

/** What the user may do to the texts of others. */
export const usePermissionInfo = (): Partial<PermissionInfo> =>
  useAccountInfo().permissionInfo ?? defaultPermissionInfo;

const names = Object.keys(defaultPermissionInfo) as (keyof PermissionInfo)[];
const readRights = defineRecord(
  Object.fromEntries(names.map((name) => [name, flag()])) as Record<keyof PermissionInfo, Field<boolean>>,
);

/** Asks for the user's rights whenever a page with texts of others is shown. Without an answer, they stay as they were. */
export const useFetchPermissionInfo = () => {
  const isVisible = usePageActive();
  const userId = useAccountInfoUserId();
  const keyId = useAccountInfoApiKey()?.key_id;
  useEffect(() => {
    if (!isVisible || !userId || !keyId) return undefined;
    const asking = requestWithRetry(
      () => question(`${hosts().kolFApi}/permission_list`).pipe(map(readRights)),
      { name: 'cbPermissionListGetRequest', maxRetryCount: 3 },
    ).subscribe({ next: changePermissionInfo, error: () => {} });
    return () => asking.unsubscribe();
  }, [isVisible, userId, keyId]);
};

/** `strict`: its author can be dealt with as well. Nobody does that to themselves. */
export type Deleting = 'no' | 'own' | 'other' | 'strict';

export const deletingBy = (
  authorId: string,
  userId: string | undefined,
  { feed_delete, feed_delete_for_ban_user }: Partial<PermissionInfo>,
): Deleting => {
  if (!userId || !authorId) return 'no';
  if (authorId === userId) return 'own';
  if (!feed_delete) return 'no';
  return feed_delete_for_ban_user ? 'strict' : 'other';
};

/** Whether the user may delete what somebody has written. */
export const useDeleting = (authorId: string): Deleting =>
  deletingBy(authorId, useAccountInfoUserId(), usePermissionInfo());

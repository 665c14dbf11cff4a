// Spare: not used by any page at present.

import { defer, type Observable, of } from 'rxjs';
import { Constants } from '@/platform/build/constants';
import { androidPermissions, type PermissionResult } from './androidPermissions';

/** The first Android version on which apps need permission for notifications. */
const firstAskingApiLevel = 33;

/** Whether the app may read the photos on an Android device. The user isn't asked. */
export const checkAndroidPhotoLibrary = (): Observable<PermissionResult> =>
  defer(() => androidPermissions.check('READ_EXTERNAL_STORAGE'));

/** Whether the app may send notifications. Asks the user if they haven't allowed it yet. */
export const checkPostNotifications = async (): Promise<PermissionResult> => {
  if (!Constants.isAndroid) return 'granted';
  // Older versions have no such permission, and always allow notifications.
  if (Number(Constants.os_api) < firstAskingApiLevel) return 'unavailable';
  // "denied" also means that the user hasn't been asked yet.
  const current = await androidPermissions.check('POST_NOTIFICATIONS');
  return current === 'denied' ? await androidPermissions.request('POST_NOTIFICATIONS') : current;
};

/** The photo library on iOS. The app has no access of its own. Photos are selected with the system picker. */
export const checkPhotoLibrary = (): Observable<PermissionResult> => of('unavailable');

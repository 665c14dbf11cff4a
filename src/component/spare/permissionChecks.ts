import { defer, type Observable, of } from 'rxjs';
import { Constants } from '@/platform/build/constants';
import { androidPermissions, type PermissionResult } from './androidPermissions';

// Spare: no page checks these rights ahead of time today.

/** The first Android on which apps ask before they send notices. */
const askingApiLevel = 33;

/** Whether the app may read the pictures of an Android phone. Nothing is asked of the user. */
export const checkAndroidPhotoLibrary = (): Observable<PermissionResult> =>
  defer(() => androidPermissions.check('READ_EXTERNAL_STORAGE'));

/** Whether the app may send notices. Users who have not been asked yet are asked now. */
export const checkPostNotifications = async (): Promise<PermissionResult> => {
  if (!Constants.isAndroid) return 'granted';
  if (Number(Constants.os_api) < askingApiLevel) return 'unavailable';
  const known = await androidPermissions.check('POST_NOTIFICATIONS');
  return known === 'denied' ? await androidPermissions.request('POST_NOTIFICATIONS') : known;
};

/** The iPhone's photo library: this build has no access of its own, pictures come through the system's picker. */
export const checkPhotoLibrary = (): Observable<PermissionResult> => of('unavailable');

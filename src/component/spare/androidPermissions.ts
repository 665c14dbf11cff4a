// Spare: belongs to the interface of this area, but no page uses it at present.

import { PermissionsAndroid } from 'react-native';

/** The status of a system permission. Android never returns the last two. */
export type PermissionResult = 'granted' | 'denied' | 'blocked' | 'unavailable' | 'limited';
type Name = 'READ_EXTERNAL_STORAGE' | 'POST_NOTIFICATIONS';

const { PERMISSIONS, RESULTS } = PermissionsAndroid;

/** The permissions on Android. A denied one can be requested again. A blocked one can only be changed in the system settings. */
export const androidPermissions = {
  check: async (name: Name): Promise<PermissionResult> =>
    (await PermissionsAndroid.check(PERMISSIONS[name])) ? 'granted' : 'denied',
  request: async (name: Name): Promise<PermissionResult> => {
    const result = await PermissionsAndroid.request(PERMISSIONS[name]);
    if (result === RESULTS.NEVER_ASK_AGAIN) return 'blocked';
    return result === RESULTS.GRANTED ? 'granted' : 'denied';
  },
};

import { PermissionsAndroid } from 'react-native';

/** What a phone says of a permission. */
export type PermissionResult = 'granted' | 'denied' | 'blocked' | 'unavailable' | 'limited';
type Name = 'READ_EXTERNAL_STORAGE' | 'POST_NOTIFICATIONS';

const { PERMISSIONS, RESULTS } = PermissionsAndroid;

/** The permissions of Android phones. A refused one can be asked for again, a blocked one only in the settings. */
export const androidPermissions = {
  check: async (name: Name): Promise<PermissionResult> =>
    (await PermissionsAndroid.check(PERMISSIONS[name])) ? 'granted' : 'denied',
  request: async (name: Name): Promise<PermissionResult> => {
    const answer = await PermissionsAndroid.request(PERMISSIONS[name]);
    if (answer === RESULTS.NEVER_ASK_AGAIN) return 'blocked';
    return answer === RESULTS.GRANTED ? 'granted' : 'denied';
  },
};

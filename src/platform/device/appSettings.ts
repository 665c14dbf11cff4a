import { Linking } from 'react-native';

/** Opens this app's permissions in the system settings. */
export const openAppSettings = (): void => {
  Linking.openSettings().catch(() => undefined);
};

import { Linking } from 'react-native';

/** Opens what the phone lets the user decide for this app: notices, camera, biometrics. */
export const openAppSettings = (): void => {
  Linking.openSettings().catch(() => undefined);
};

import { type TurboModule, TurboModuleRegistry } from 'react-native';

interface Networking extends TurboModule {
  clearCookies: (onCleared: (hadAny: boolean) => void) => void;
}

/**
 * Signs the user out of all web pages within the app. On Android, these share their cookies. On iPhones, this only affects the
 * app's own requests, as web pages there store no cookies.
 */
export const clearWebCookies = () =>
  TurboModuleRegistry.get<Networking>('Networking')?.clearCookies(() => {});

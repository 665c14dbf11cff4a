import { type TurboModule, TurboModuleRegistry } from 'react-native';

interface Networking extends TurboModule {
  clearCookies: (tell: (hadAny: boolean) => void) => void;
}

/**
 * Forgets who is signed in on web pages within the app. On Android all of these share their cookies, and those of a page
 * that is to be forgotten stay until the next such page opens. On iPhones this reaches the app's own requests only: there,
 * no web page keeps any.
 */
export const clearWebCookies = () =>
  TurboModuleRegistry.get<Networking>('Networking')?.clearCookies(() => {});

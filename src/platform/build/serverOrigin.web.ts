import { Constants } from './constants';

/** Origin of the exchange's servers, from the build settings. By default the one that served the app. */
export const serverOrigin = (): string | undefined =>
  (Constants.useBetaApi && process.env.EXPO_PUBLIC_BETA_SERVER_ORIGIN) ||
  process.env.EXPO_PUBLIC_SERVER_ORIGIN ||
  globalThis.location?.origin;

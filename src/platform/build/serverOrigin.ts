import { Constants } from './constants';

/** Origin of the exchange's servers, from the build settings. If it is undefined, the app only shows the missing setting. */
export const serverOrigin = (): string | undefined =>
  (Constants.useBetaApi && process.env.EXPO_PUBLIC_BETA_SERVER_ORIGIN) ||
  process.env.EXPO_PUBLIC_SERVER_ORIGIN ||
  undefined;

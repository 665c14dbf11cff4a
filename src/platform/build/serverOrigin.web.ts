import { Constants } from './constants';

/** Where the exchange's servers are: a setting of the build, or else the place that served the app. */
export const serverOrigin = (): string | undefined =>
  (Constants.useBetaApi && process.env.EXPO_PUBLIC_BETA_SERVER_ORIGIN) ||
  process.env.EXPO_PUBLIC_SERVER_ORIGIN ||
  globalThis.location?.origin;

import { Constants } from './constants';

/** Origin of the exchange's servers, from the build settings. */
export const serverOrigin = (): string | undefined =>
  (Constants.useBetaApi && process.env.EXPO_PUBLIC_BETA_SERVER_ORIGIN) ||
  process.env.EXPO_PUBLIC_SERVER_ORIGIN ||
  undefined;

import { Constants } from './constants';

/** Where the exchange's servers are: a setting of the build on phones. */
export const serverOrigin = (): string | undefined =>
  (Constants.useBetaApi && process.env.EXPO_PUBLIC_BETA_SERVER_ORIGIN) ||
  process.env.EXPO_PUBLIC_SERVER_ORIGIN ||
  undefined;

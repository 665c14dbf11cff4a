// Spare: older names of requests. New code uses `Network`.

import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { ObservableUtils } from './ObservableUtils';

interface SimpleRequest {
  url: string;
  data?: Record<string, unknown>;
  /** Adds the access token. */
  authorize?: boolean;
  /** Sends the token as "Bearer TOKEN" instead of "TOKEN", as servers differ. */
  withBearer?: boolean;
}

/** Requests with a single options object. They emit the data of the response. */
export const NetworkUtils = {
  get: ({ url, data, authorize, withBearer }: SimpleRequest) =>
    (withBearer ? ObservableUtils.getV2 : ObservableUtils.get)(url, data, {}, authorize),
  /** The same as `get` with `withBearer`. */
  getV2: ({ url, data, authorize }: SimpleRequest) => ObservableUtils.getV2(url, data, {}, authorize),
  post: ({ url, data, authorize, withBearer }: SimpleRequest) =>
    (withBearer ? ObservableUtils.postV2 : ObservableUtils.post)(url, data, {}, authorize),
  delete: ({ url, authorize, withBearer }: SimpleRequest) =>
    Network.delete$({
      url,
      authType: authorize ? AuthType.Access : AuthType.None,
      needBearer: withBearer ?? false,
    }),
  getWithFullTokenAuth: ({ url }: SimpleRequest) => Network.get({ url, authType: AuthType.FullToken }),
};

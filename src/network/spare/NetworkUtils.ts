import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { ObservableUtils } from './ObservableUtils';

// Spare: requests by their older names. New code asks `Network`.

interface SimpleRequest {
  url: string;
  data?: Record<string, unknown>;
  /** Adds the access token. */
  authorize?: boolean;
  withBearer?: boolean;
}

/** A smaller set of the same kind: one record in, the unwrapped reply out. */
export const NetworkUtils = {
  get: ({ url, data, authorize, withBearer }: SimpleRequest) =>
    (withBearer ? ObservableUtils.getV2 : ObservableUtils.get)(url, data, {}, authorize),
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

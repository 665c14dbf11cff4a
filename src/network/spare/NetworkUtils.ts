import { AuthType } from '../request/AuthType';
import { Network } from '../request/Network';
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
  get: <T>({ url, data, authorize, withBearer }: SimpleRequest) =>
    (withBearer ? ObservableUtils.getV2 : ObservableUtils.get)<T>(url, data, {}, authorize),
  getV2: <T>({ url, data, authorize }: SimpleRequest) => ObservableUtils.getV2<T>(url, data, {}, authorize),
  post: <T>({ url, data, authorize, withBearer }: SimpleRequest) =>
    (withBearer ? ObservableUtils.postV2 : ObservableUtils.post)<T>(url, data, {}, authorize),
  delete: <T>({ url, authorize, withBearer }: SimpleRequest) =>
    Network.delete$<T>({
      url,
      authType: authorize ? AuthType.Access : AuthType.None,
      needBearer: withBearer ?? false,
    }),
  getWithFullTokenAuth: <T>({ url }: SimpleRequest) => Network.get<T>({ url, authType: AuthType.FullToken }),
};

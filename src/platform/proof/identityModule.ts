import { requireOptionalNativeModule } from 'expo';

export interface IdentityCheckOptions {
  accessToken: string;
  /** Language of the service's pages. */
  locale: string;
  isDebug: boolean;
}

interface NativeIdentityCheck {
  /** Opens the service's pages to verify documents and face. Resolves to its result. */
  launch: (options: IdentityCheckOptions) => Promise<unknown>;
  /** Response to `onTokenExpired`. An empty token ends the check. */
  setAccessToken: (accessToken: string) => void;
  addListener: (event: 'onTokenExpired', listener: () => void) => { remove: () => void };
}

export type IdentityModule = (
  options: IdentityCheckOptions,
  refreshAccessToken: () => Promise<string>,
) => Promise<unknown>;

const native = requireOptionalNativeModule<NativeIdentityCheck>('IdentityCheck');

const installed: IdentityModule | undefined =
  native === null
    ? undefined
    : async (options, refreshAccessToken) => {
        const expiry = native.addListener('onTokenExpired', () => {
          refreshAccessToken().then(native.setAccessToken, () => native.setAccessToken(''));
        });
        return await native.launch(options).finally(() => expiry.remove());
      };

/** Undefined if the build doesn't include the service. */
export const getIdentityModule = (): IdentityModule | undefined => installed;

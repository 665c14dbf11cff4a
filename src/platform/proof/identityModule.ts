import { requireOptionalNativeModule } from 'expo';

export interface IdentityCheckOptions {
  accessToken: string;
  /** The language of the service's pages. */
  locale: string;
  isDebug: boolean;
}

interface NativeIdentityCheck {
  /** Opens the pages of the outside service that looks at papers and faces, and ends with what it says. */
  launch: (options: IdentityCheckOptions) => Promise<unknown>;
  /** Answers `onTokenExpired`; an empty token ends the check. */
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

/** Nothing in a build without the service. */
export const getIdentityModule = (): IdentityModule | undefined => installed;

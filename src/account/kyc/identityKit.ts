/** One check of a user by the identity service. It ends with one of the three answers. */
export interface IdentityCheck {
  accessToken: string;
  /** Gets another token when the first has expired. */
  refreshAccessToken: () => Promise<string>;
  /** The language of the service's pages. */
  localeStr: string;
  onSuccess?: (result: unknown) => void;
  onFailed?: (error: unknown) => void;
  onCanceled?: () => void;
}

type LaunchIdentityKit = (check: IdentityCheck) => void | Promise<void>;

let launch: LaunchIdentityKit = () => {
  throw new Error('The identity check is not available in this build');
};

/** Hands in what opens the identity service's pages, which stand above the data layers. */
export const injectIdentityKit = (given: LaunchIdentityKit) => {
  launch = given;
};

export const launchIdentityKit: LaunchIdentityKit = (check) => launch(check);

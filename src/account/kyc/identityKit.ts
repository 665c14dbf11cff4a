/** One identity check by the external service. Calls exactly one of the three callbacks. */
export interface IdentityCheck {
  accessToken: string;
  /** Requests a new token after the first has expired. */
  refreshAccessToken: () => Promise<string>;
  /** Language of the service's pages. */
  localeStr: string;
  onSuccess?: (result: unknown) => void;
  onFailed?: (error: unknown) => void;
  onCanceled?: () => void;
}

type LaunchIdentityKit = (check: IdentityCheck) => void | Promise<void>;

let launch: LaunchIdentityKit = () => {
  throw new Error('The identity check is not available in this build');
};

/** Sets the function that opens the identity service's pages, which belong to a higher layer. */
export const setIdentityLauncher = (launcher: LaunchIdentityKit) => {
  launch = launcher;
};

export const launchIdentityKit: LaunchIdentityKit = (check) => launch(check);

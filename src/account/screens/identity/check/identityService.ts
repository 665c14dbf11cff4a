/** What the identity service's module says at the end of a check; the app reads these two fields. */
export interface IdentityResult extends Record<string, unknown> {
  status?: string;
  actionResult?: { answer?: string };
}

interface Configuration {
  withDebug: (isOn: boolean) => Configuration;
  withLocale: (locale: string) => Configuration;
  build: () => { launch: () => Promise<unknown> };
}

/** The module with which the outside identity service looks at papers and faces. */
export interface IdentityService {
  init: (accessToken: string, refreshAccessToken: () => Promise<string>) => Configuration;
}

let service: IdentityService | undefined;

/** Builds that contain the service's module hand it in at start. */
export const injectIdentityService = (given?: IdentityService) => {
  service = given;
};

/** Where there is none, a page of the sandbox stands in. */
export const getIdentityService = async (): Promise<IdentityService> =>
  service ?? (await import('./sandboxIdentityService')).sandboxIdentityService;

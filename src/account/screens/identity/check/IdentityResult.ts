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

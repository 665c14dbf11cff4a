import type { IdentityService } from './IdentityResult';

let service: IdentityService | undefined;

/** Builds that contain the service's module hand it in at start. */
export const injectIdentityService = (given?: IdentityService) => {
  service = given;
};

/** Where there is none, a page of the sandbox stands in. */
export const getIdentityService = async (): Promise<IdentityService> =>
  service ?? (await import('./sandboxIdentityService')).sandboxIdentityService;

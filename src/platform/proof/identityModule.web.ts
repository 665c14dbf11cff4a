import type { IdentityModule } from './identityModule';

/** The service has no module for browsers. */
export const getIdentityModule = (): IdentityModule | undefined => undefined;

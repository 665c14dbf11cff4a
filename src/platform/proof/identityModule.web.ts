import type { IdentityModule } from './identityModule';

/** The service that verifies documents and faces by camera isn't available in browsers. */
export const getIdentityModule = (): IdentityModule | undefined => undefined;

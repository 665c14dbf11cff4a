import type { IdentityModule } from './identityModule';

/** Not available in browsers. */
export const getIdentityModule = (): IdentityModule | undefined => undefined;

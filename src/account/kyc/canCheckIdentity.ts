import { isSandboxed } from '@/platform/build/isSandboxed';
import { getIdentityModule } from '@/platform/proof/identityModule';

/** Whether level 2 can be verified on this device. Browsers lack the identity service; the sandbox replaces it. */
export const canCheckIdentity = (): boolean => getIdentityModule() !== undefined || isSandboxed();

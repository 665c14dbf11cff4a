/*
 * Offers the sandbox page through the same chain of calls as the real module: `init`, optional
 * settings, `build`, `launch`. The page opens only at `launch`, whose promise resolves with the
 * selected result.
 */
import { showOverlay } from '@/component/overlay/overlays';
import type { IdentityResult, IdentityService } from './IdentityResult';
import { SandboxIdentityPage } from './SandboxIdentityPage';

const openPage = (accessToken: string) =>
  new Promise<IdentityResult>((resolve) => {
    showOverlay((close) => (
      <SandboxIdentityPage
        accessToken={accessToken}
        onEnd={(result) => {
          close();
          resolve(result);
        }}
      />
    ));
  });

/** Plays the identity service, in builds without it: the user decides how the check ends. */
export const sandboxIdentityService: IdentityService = {
  init: (accessToken) => {
    // The setters return this same object, so they can be chained in any order and change nothing.
    const configuration: ReturnType<IdentityService['init']> = {
      withDebug: () => configuration,
      withLocale: () => configuration,
      build: () => ({ launch: () => openPage(accessToken) }),
    };
    return configuration;
  },
};

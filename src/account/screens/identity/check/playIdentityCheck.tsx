import { showOverlay } from '@/component/overlay/overlays';
import { type IdentityResult, SandboxIdentityPage } from './SandboxIdentityPage';

/** Plays the identity service for the sandbox: the user decides how the check ends. */
export const playIdentityCheck = (accessToken: string) =>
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

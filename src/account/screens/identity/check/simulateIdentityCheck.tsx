import { showOverlay } from '@/component/overlay/overlays';
import { type IdentityResult, SandboxIdentityPage } from './SandboxIdentityPage';

/** Replaces the identity service in the sandbox: the user selects the result. */
export const simulateIdentityCheck = (accessToken: string) =>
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

import { type ReactNode, useState } from 'react';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import type { StepRequest } from '@/account/verification/StepRequest';
import { displayedStepOf } from './displayedStep';

/**
 * The content of a step's page. If the page was closed before, which browsers can open again with their forward button, shows that
 * the verification has ended.
 */
export const UnlessStepClosed = ({ request, children }: { request: StepRequest; children: ReactNode }) => {
  // Not updated, as a page that is being closed keeps its content.
  const [wasClosed] = useState(() => displayedStepOf(request).isClosed);
  return wasClosed ? <VerificationExpired /> : children;
};

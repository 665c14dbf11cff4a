import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import type { StrategyStart } from './routes';

/** Opens the form for a new dual investment bot. `start` contains its initial values. Guests sign in first. */
export const startStrategy = (start: StrategyStart = {}) => {
  if (!accountInfo.read().userId) return GotoSignInOrSignUpPage();
  navigate('DualStrategyPage', start);
};

import { ProgressHud } from '@/component/progress/ProgressHud';
import { showPassiveIndicator } from './dependenciesWithIndicator';

/** Verifications that show the progress indicator. The last one hides it. */
const verificationsInProgress = new Set<object>();

/** Shows the progress indicator, and returns a function that hides it. Only the first call of that function has an effect. */
export const showVerificationProgress = () => {
  const verification = {};
  verificationsInProgress.add(verification);
  showPassiveIndicator();
  return () => {
    if (verificationsInProgress.delete(verification) && !verificationsInProgress.size) ProgressHud.dismiss();
  };
};

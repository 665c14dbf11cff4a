import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { useIsLogin } from '@/account/state/accountHooks';
import { mask, toggleAmounts, useHiddenAmounts } from '@/base/currency/hiddenAmounts';

/** Whether amounts are masked. The setting is shared with the wallet. */
export const useHideBalance = () => {
  const isMaskingEnabled = useHiddenAmounts();
  const isHidden = useIsLogin() && isMaskingEnabled;
  return {
    isHidden,
    toggleHidden: toggleAmounts,
    hideBalanceIconSource: isHidden ? EyeOff : Eye,
    HIDDEN_TEXT: mask,
  };
};

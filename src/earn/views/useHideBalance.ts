import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { useIsLogin } from '@/account/state/accountHooks';
import { mask, toggleAmounts, useHiddenAmounts } from '@/wallet/worth/hiddenAmounts';

/** Whether the user's amounts are hidden, here as on the pages of the wallet: one choice holds for all. */
export const useHideBalance = () => {
  const isChosen = useHiddenAmounts();
  const isHidden = useIsLogin() && isChosen;
  return {
    isHidden,
    toggleHidden: toggleAmounts,
    hideBalanceIconSource: isHidden ? EyeOff : Eye,
    HIDDEN_TEXT: mask,
  };
};

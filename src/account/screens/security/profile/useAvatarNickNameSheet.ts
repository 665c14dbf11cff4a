import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Opens the sheet in which users change their picture and their name. */
export const useAvatarNickNameSheet = () => {
  return () =>
    appSheet.push({ snapPoints: [420], content: lazySheet(() => import('./AvatarNickNameSheet'), {}) });
};

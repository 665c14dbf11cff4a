import { useAppSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Opens the sheet in which users change their picture and their name. */
export const useAvatarNickNameSheet = () => {
  const sheet = useAppSheet();
  return () =>
    sheet.push({ snapPoints: [420], content: lazySheet(() => import('./AvatarNickNameSheet'), {}) });
};

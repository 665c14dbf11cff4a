import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

const present = (onConfirm: (locale: string) => void) =>
  appSheet.push({
    content: lazySheet(() => import('./CustomLangView'), {
      onCancelPress: appSheet.dismissAll,
      onConfirmPress: (locale: string) => {
        onConfirm(locale);
        appSheet.dismissAll();
      },
    }),
  });

/** Returns an array with one function, which opens the sheet for adding a language. */
export const useCustomLangSheet = () => [present] as const;

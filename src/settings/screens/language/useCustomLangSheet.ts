import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { type SnapPoint, appSheet, openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

const defaultHeight: SnapPoint[] = [500];
const heightWithKeyboard: SnapPoint[] = ['80%'];

/** Returns a function that opens the sheet for adding a language. The sheet grows while the keyboard is open. */
export const useCustomLangSheet = () => {
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    if (!isOpen) return undefined;
    const showSubscription = Keyboard.addListener('keyboardDidShow', () =>
      appSheet.changeSnapPoints(heightWithKeyboard),
    );
    const hideSubscription = Keyboard.addListener('keyboardDidHide', () =>
      appSheet.changeSnapPoints(defaultHeight),
    );
    return () => {
      showSubscription.remove();
      hideSubscription.remove();
    };
  }, [isOpen]);

  const present = (onConfirm: (locale: string) => void) => {
    setOpen(true);
    const content = lazySheet(() => import('./CustomLangView'), {
      onCancelPress: appSheet.dismissAll,
      onConfirmPress: (locale: string) => {
        onConfirm(locale);
        appSheet.dismissAll();
      },
    });
    openSheet(content, defaultHeight, undefined, () => setOpen(false));
  };
  return [present] as const;
};

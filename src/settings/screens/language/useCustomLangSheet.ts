import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { type SnapPoint, appSheet, openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

const resting: SnapPoint[] = [500];
const aboveKeyboard: SnapPoint[] = ['80%'];

/** Opens the sheet that adds a language; it makes room for the keyboard. */
export const useCustomLangSheet = () => {
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    if (!isOpen) return undefined;
    const shown = Keyboard.addListener('keyboardDidShow', () => appSheet.changeSnapPoints(aboveKeyboard));
    const hidden = Keyboard.addListener('keyboardDidHide', () => appSheet.changeSnapPoints(resting));
    return () => {
      shown.remove();
      hidden.remove();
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
    openSheet(content, resting, undefined, () => setOpen(false));
  };
  return [present] as const;
};

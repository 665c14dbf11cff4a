import { type ReactNode, useContext, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { appSheet } from './appSheet';
import { SheetAround } from './sheetAround';

interface Props {
  /** Returns whether it has dealt with the back button. Without it all sheets close. */
  onBack?: () => boolean;
  children: ReactNode;
}

/** Decides what the back button does while its sheet is in front. */
export const BackPressSheetContainer = ({ onBack, children }: Props) => {
  const { take, close } = useContext(SheetAround);
  const handle = useEffectEvent(() => {
    if (onBack) return onBack();
    appSheet.dismissAll();
    // A sheet that belongs to a page is in no stack.
    close();
    return true;
  });
  useEffect(() => take(() => handle()), [take]);
  return <View style={{ flex: 1 }}>{children}</View>;
};

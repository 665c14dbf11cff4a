import { type ReactNode, useContext, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { appSheet } from './appSheet';
import { TakeSheetBack } from './sheetBack';

interface Props {
  /** Returns whether it has dealt with the back button. Without it all sheets close. */
  onBack?: () => boolean;
  children: ReactNode;
}

/** Decides what the back button does while its sheet is in front. */
export const BackPressSheetContainer = ({ onBack, children }: Props) => {
  const takeBack = useContext(TakeSheetBack);
  const handle = useEffectEvent(() => {
    if (onBack) return onBack();
    appSheet.dismissAll();
    return true;
  });
  useEffect(() => takeBack(() => handle()), [takeBack]);
  return <View style={{ flex: 1 }}>{children}</View>;
};

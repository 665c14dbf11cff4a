import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { appSheet, takeSheetBack } from './appSheet';

interface Props {
  /** Returns whether it has dealt with the back button. Without it all sheets close. */
  onBack?: () => boolean;
  children: ReactNode;
}

/** Decides what the back button does while a sheet is open. */
export const BackPressSheetContainer = ({ onBack, children }: Props) => {
  const handle = useEffectEvent(() => {
    if (onBack) return onBack();
    appSheet.dismissAll();
    return true;
  });
  useEffect(() => takeSheetBack(() => handle()), []);
  return <View style={{ flex: 1 }}>{children}</View>;
};

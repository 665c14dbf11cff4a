import { type ReactNode, useContext } from 'react';
import { View } from 'react-native';
import { appSheet } from './appSheet';
import { SheetAround } from './sheetAround';
import { useSheetBack } from './useSheetBack';

interface Props {
  /** Returns whether it has dealt with the back button. Without it all sheets close. */
  onBack?: () => boolean;
  children: ReactNode;
}

/** Decides what the back button does while its sheet is in front. A later step of a sheet has `onBack` in its `SheetFrame`. */
export const BackPressSheetContainer = ({ onBack, children }: Props) => {
  const { close } = useContext(SheetAround);
  const closeAll = () => {
    appSheet.dismissAll();
    // A sheet that belongs to a page is in no stack.
    close();
  };
  useSheetBack(onBack ?? closeAll);
  return <View style={{ flex: 1 }}>{children}</View>;
};

import { type ReactNode, useContext } from 'react';
import { View } from 'react-native';
import { appSheet } from './appSheet';
import { SheetContext } from './sheetContext';
import { useSheetBack } from './useSheetBack';

interface Props {
  /** Returns false to pass the event on. By default, all sheets close. */
  onBack?: () => boolean;
  children: ReactNode;
}

/** Handles the back button while the sheet is in front. For sheets with several steps, use `onBack` of `SheetFrame`. */
export const BackPressSheetContainer = ({ onBack, children }: Props) => {
  const { close } = useContext(SheetContext);
  const closeAll = () => {
    appSheet.dismissAll();
    // Sheets of `SingleBottomSheetModal` aren't part of the stack.
    close();
  };
  useSheetBack(onBack ?? closeAll);
  return <View style={{ flex: 1 }}>{children}</View>;
};

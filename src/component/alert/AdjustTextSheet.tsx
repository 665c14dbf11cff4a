/*
 * Provides a function that presents the caller's content in a custom sheet, at 60% unless other
 * snap points are given.
 */
import { useTheme } from '@/base/theme/styles';
import { type SnapPoint, StackBottomSheetType, useAppSheet } from '../sheet/appSheet';
import { SheetContentWrap, type SheetContentWrapProps } from '../sheet/SheetContentWrap';

interface Options extends Omit<SheetContentWrapProps, 'theme'> {
  snapPoints?: SnapPoint[];
}

/** A sheet with a text. Its caller closes it. */
export const useAdjustTextSheet = () => {
  const sheet = useAppSheet();
  // Read here, as hooks can't run inside the returned function, which may be called from an event
  // handler.
  const theme = useTheme();
  return ({ snapPoints = ['60%'], ...options }: Options) =>
    sheet.present(
      StackBottomSheetType.custom,
      <SheetContentWrap theme={theme} keyboardShouldPersistTaps="handled" {...options} />,
      snapPoints,
    );
};

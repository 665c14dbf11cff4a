import { BottomSheetScrollView, useBottomSheetInternal } from '@gorhom/bottom-sheet';
import { ScrollView, type ScrollViewProps } from 'react-native';

/** Scrolls the content of a sheet; in a sheet that can be dragged, the two get along. */
export const SheetScrollView = ({ children, ...props }: ScrollViewProps) => {
  const Scroll = useBottomSheetInternal(true) ? BottomSheetScrollView : ScrollView;
  return <Scroll {...props}>{children}</Scroll>;
};

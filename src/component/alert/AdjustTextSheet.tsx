import { useState } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';
import { appSheet, type SnapPoint, StackBottomSheetType, useAppSheet } from '../sheet/appSheet';
import { sheetHandleHeight } from '../sheet/sheetPieces';
import { SheetContentWrap, type SheetContentWrapProps } from '../sheet/SheetContentWrap';

/** As high as the text, but neither a sliver nor the whole screen. */
export const fittingHeight = (height: number): number => {
  const lowest = 258 + Constants.safeBottom;
  return Math.max(Math.min(height, 0.8 * Constants.screenHeight), lowest);
};

const AdjustTextSheetView = (props: SheetContentWrapProps) => {
  const [height, setHeight] = useState(0);
  return (
    <View
      style={height ? { flex: 1 } : { position: 'absolute', start: 0, end: 0 }}
      onLayout={({ nativeEvent }) => {
        if (height || !(nativeEvent.layout.height > 0)) return;
        setHeight(nativeEvent.layout.height);
        appSheet.changeSnapPoints([fittingHeight(nativeEvent.layout.height + sheetHandleHeight)]);
      }}
    >
      <SheetContentWrap
        key={`key-height-${height}`}
        {...props}
        style={[props.style, !height && { flex: 0 }]}
      />
    </View>
  );
};

interface Options extends Omit<SheetContentWrapProps, 'theme'> {
  snapPoints?: SnapPoint[];
}

/** A sheet that takes the height of its text. Its caller closes it. */
export const useAdjustTextSheet = () => {
  const sheet = useAppSheet();
  const theme = useTheme();
  return ({ snapPoints = ['60%'], ...options }: Options) =>
    sheet.present(
      StackBottomSheetType.custom,
      <AdjustTextSheetView theme={theme} keyboardShouldPersistTaps="handled" {...options} />,
      snapPoints,
    );
};

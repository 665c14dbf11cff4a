import { BottomSheetBackdrop, type BottomSheetBackdropProps } from '@gorhom/bottom-sheet';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/app/base/theme/styles';

/** Dims the page behind a sheet. A press on it closes the sheet, unless told otherwise. */
export const renderCustomBackdrop = (props: BottomSheetBackdropProps, isClosedByPress = true) => (
  <BottomSheetBackdrop
    {...props}
    appearsOnIndex={0}
    disappearsOnIndex={-1}
    pressBehavior={isClosedByPress ? 'close' : 'none'}
  />
);

export const BSNormalBackground = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const own = useStyle(styles);
  return <View pointerEvents="none" style={[style, own.background]} />;
};

/** The strip by which a sheet is dragged. */
export const BSNormalHandle = () => {
  const style = useStyle(styles);
  return (
    <View style={style.strip}>
      <View style={style.bar} />
    </View>
  );
};

const styles = createStyles((t) => ({
  background: { backgroundColor: t.dialog, borderTopLeftRadius: 25, borderTopRightRadius: 25 },
  strip: { height: 25, alignItems: 'center', justifyContent: 'center' },
  bar: { width: 34, height: 5, borderRadius: 2.5, backgroundColor: t.c_DBDEE6_393C43 },
}));

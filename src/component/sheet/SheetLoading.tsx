import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { wholeWindow } from '@/platform/page/wholeWindow';

/** Dims the page while a sheet is loading, and fades out while the sheet opens with its own backdrop. */
export const SheetLoading = ({ isShown }: { isShown: boolean }) => {
  const fade = useAnimatedStyle(
    () => ({ opacity: withTiming(isShown ? 1 : 0, { duration: 200 }) }),
    [isShown],
  );
  return (
    <Animated.View pointerEvents="none" style={[wholeWindow, styles.dimmed, fade]}>
      {isShown && <LoadingRing size={32} color="#FFFFFF" />}
    </Animated.View>
  );
};

const styles = StyleSheet.create({
  dimmed: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#00000080' },
});

import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { wholeWindow } from '@/platform/page/wholeWindow';

/** Dims the page if a sheet takes a moment to load, and fades out while the sheet opens with its own backdrop. */
export const SheetLoading = ({ isLoading }: { isLoading: boolean }) => {
  const { isLate } = useLoadTimeout(300);
  const isShown = isLoading && isLate;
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

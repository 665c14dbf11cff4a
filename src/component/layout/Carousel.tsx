import { type ReactElement, useRef, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, View } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useInterval } from '@/component/hooks/timing';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { useScreenReader } from '@/platform/device/screenReader';
import { scrollOffsetsOf } from './scrollOffsets';

/** Milliseconds for which each slide is shown. */
const readingTime = 5000;

interface Props {
  /** Each is as wide as the carousel, and needs a key. */
  children: readonly ReactElement[];
  /** Whether the carousel is visible. */
  isRunning: boolean;
  /** Shows a dot for each slide. */
  hasMarks?: boolean;
}

/**
 * Shows slides one after the other until the user takes control. Pauses under a mouse pointer, so that a link doesn't move away.
 */
export const Carousel = ({ children, isRunning, hasMarks = false }: Props) => {
  const style = useStyle(styles);
  const scroller = useRef<ScrollView>(null);
  const [width, setWidth] = useState(0);
  const [current, setCurrent] = useState(0);
  const [isUserControlled, setUserControlled] = useState(false);
  const [isPointedAt, setPointedAt] = useState(false);
  // An array instead of `||`, as both hooks must run on every render.
  const isAutoplayOff = [
    useReducedMotion(),
    useScreenReader(),
    isUserControlled,
    isPointedAt,
    !isRunning,
  ].includes(true);
  const isPaused = isAutoplayOff || !width || children.length < 2;
  const { start, direction } = scrollOffsetsOf(useRightToLeft(), (children.length - 1) * width);
  const scrollToSlide = (index: number) =>
    scroller.current?.scrollTo({ x: start + direction * index * width, animated: true });
  useInterval(() => scrollToSlide((current + 1) % children.length), isPaused ? undefined : readingTime);
  const stopAutoplay = () => setUserControlled(true);
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => setWidth(layout.width);
  return (
    <View
      onLayout={measure}
      onTouchStart={stopAutoplay}
      onPointerDown={stopAutoplay}
      onFocus={stopAutoplay}
      onPointerEnter={() => setPointedAt(true)}
      onPointerLeave={() => setPointedAt(false)}
    >
      <ScrollView
        ref={scroller}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={64}
        onScrollBeginDrag={stopAutoplay}
        onScroll={({ nativeEvent }) =>
          setCurrent(Math.round(Math.abs(nativeEvent.contentOffset.x - start) / (width || 1)))
        }
      >
        {children.map((child) => (
          <View key={child.key} style={{ flexGrow: 1, width: width || '100%' }}>
            {child}
          </View>
        ))}
      </ScrollView>
      {hasMarks && children.length > 1 && (
        <View aria-hidden style={style.marks}>
          {children.map(({ key }, index) => (
            <TouchableOpacity
              key={key}
              // Keyboards focus the slides directly.
              tabIndex={-1}
              hitSlop={{ top: 8, bottom: 12, left: 2, right: 2 }}
              onPress={() => scrollToSlide(index)}
              style={[style.mark, index === current && style.current]}
            />
          ))}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  marks: { flexDirection: 'row', justifyContent: 'center', gap: 4, marginTop: 8 },
  mark: { width: 6, height: 4, borderRadius: 2, backgroundColor: t.accent, opacity: 0.2 },
  current: { width: 12, opacity: 0.8 },
}));

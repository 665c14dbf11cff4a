import { BottomSheetScrollView } from '@gorhom/bottom-sheet';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useEffect, useState } from 'react';
import {
  Keyboard,
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewProps,
  useWindowDimensions,
  View,
} from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { Constants } from '@/platform/build/constants';
import type { SnapPoint } from './appSheet';
import { sheetHandleHeight } from './sheetParts';

/** Height of a sheet: that of its content, between a minimum and 90% of the screen. */
export const fitSheetHeight = (content: number, screenHeight: number): number =>
  Math.max(Math.min(Math.ceil(content), 0.9 * screenHeight), 258 + Constants.safeBottom);

const toPixels = (point: SnapPoint, screenHeight: number) =>
  typeof point === 'number' ? point : ((screenHeight - Constants.safeTop) * Number.parseFloat(point)) / 100;

/** Milliseconds without a layout event before the height is updated: one layout, or an animation, emits many. */
const debounceTime = 30;

/**
 * Measures the content of a sheet. `onMeasured` gets a state update, which returns the new height for the last one. Heights are
 * undefined until the content has loaded, and 0 if it scrolls by itself.
 */
const createMeter = (onMeasured: (update: (last?: number) => number | undefined) => void) => {
  /** Heights of the sheet's body, of its scroll view, and of the scrolled content. Without a scroll view, the last two are 0. */
  const sizes = { body: 0, scroll: 0, content: 0 };
  let loaderCount = 0;
  let isStopped = false;
  /** The content has taken too long: the sheet opens while it is still loading. */
  let isLate = false;
  /** Id of the pending animation frame, or 0. */
  let frame = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = () => {
    if (frame) cancelAnimationFrame(frame);
    frame = 0;
    clearTimeout(timer);
  };
  const measure = () => {
    if (isStopped || sizes.body === 0) return;
    // Everything around the scroll view, and its whole content. 0 if the content scrolls by itself.
    const next = sizes.content && sizes.body - sizes.scroll + sizes.content + sheetHandleHeight;
    onMeasured((last) => {
      if (last === undefined) return loaderCount === 0 || isLate ? next : undefined;
      // Keep the height while the content loads again, and while the user is typing, even if a search has few results.
      const keepsHeight = loaderCount > 0 || (next < last && Keyboard.isVisible());
      return keepsHeight || Math.abs(next - last) < 2 ? last : next;
    });
  };
  const schedule = () => {
    cancel();
    // New content has its layout by the next frame.
    frame = requestAnimationFrame(() => {
      frame = 0;
      timer = setTimeout(measure, debounceTime);
    });
  };
  return {
    report: (changed: Partial<typeof sizes>) => {
      Object.assign(sizes, changed);
      schedule();
    },
    /** For `LoadingContext`: called when a loading indicator appears. Returns a function for when it disappears. */
    startLoading: () => {
      loaderCount += 1;
      return () => {
        loaderCount -= 1;
        schedule();
      };
    },
    stopWaiting: () => {
      isLate = true;
      measure();
    },
    stop: () => {
      isStopped = true;
      cancel();
    },
  };
};

export type SheetMeter = ReturnType<typeof createMeter>;

/**
 * Calculates the height of a sheet from its content. Content that scrolls by itself has the `scrollingHeight`. `height` is
 * undefined until the content has loaded, or has taken too long. `isLeaving`: the sheet is closing.
 */
export const useFittingHeight = (isLeaving: boolean, scrollingHeight: SnapPoint = '85%') => {
  const screenHeight = useWindowDimensions().height;
  const [content, setContent] = useState<number>();
  const [meter] = useState(() => createMeter(setContent));
  const { isLate } = useLoadTimeout();
  useEffect(() => {
    if (isLate) meter.stopWaiting();
  }, [isLate, meter]);
  // A new height would interrupt the closing animation.
  useEffect(() => {
    if (isLeaving) meter.stop();
    return meter.stop;
  }, [isLeaving, meter]);

  const height =
    content === 0
      ? toPixels(scrollingHeight, screenHeight)
      : content && fitSheetHeight(content, screenHeight);
  return { meter, height, maxHeight: fitSheetHeight(Infinity, screenHeight) };
};

interface Props extends ScrollViewProps {
  report: SheetMeter['report'];
}

const heightOf = ({ nativeEvent }: LayoutChangeEvent) => nativeEvent.layout.height;

/** Scroll view of a sheet, with an arrow while there is more content below. */
export const FittingScroll = ({ report, contentContainerStyle, children, ...props }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [scroll, setScroll] = useState(0);
  const [content, setContent] = useState(0);
  const [isAtEnd, setAtEnd] = useState(false);
  // Without this scroll view, the sheet gets the height for content that scrolls by itself.
  useEffect(() => () => report({ content: 0 }), [report]);
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    setAtEnd(nativeEvent.contentOffset.y + scroll > content - 16);
  return (
    <>
      <BottomSheetScrollView
        {...props}
        contentContainerStyle={style.fullHeight}
        onLayout={(event) => {
          setScroll(heightOf(event));
          report({ scroll: heightOf(event) });
        }}
        onScroll={handleScroll}
      >
        <View
          style={contentContainerStyle}
          onLayout={(event) => {
            setContent(heightOf(event));
            report({ content: heightOf(event) });
          }}
        >
          {children}
        </View>
      </BottomSheetScrollView>
      {content - scroll > 16 && !isAtEnd && (
        <View pointerEvents="none" style={style.end}>
          <View style={style.more}>
            <ChevronDown size={16} color={secondary} />
          </View>
        </View>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  fullHeight: { flexGrow: 1 },
  end: { height: 0, zIndex: 1, alignItems: 'center', justifyContent: 'flex-end' },
  more: {
    width: 20,
    height: 20,
    // Centred on the bottom edge, so that it covers neither text nor buttons.
    marginBottom: -8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    borderWidth: 1,
    borderColor: t.frame,
    backgroundColor: t.card,
  },
}));

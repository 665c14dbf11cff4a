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
import { Constants } from '@/platform/build/constants';
import type { SnapPoint } from './appSheet';
import { sheetHandleHeight } from './sheetParts';

const heightIn = (screen: number, point: SnapPoint = 0) =>
  typeof point === 'number' ? point : (screen * Number.parseFloat(point)) / 100;

/**
 * Height of a sheet: that of its content, between a minimum and 90% of the screen, or the requested height if that is greater.
 */
export const fitSheetHeight = (content: number, screen: number, requested?: SnapPoint): number => {
  const min = 258 + Constants.safeBottom;
  const max = Math.max(0.9 * screen, heightIn(screen, requested));
  return Math.max(Math.min(Math.ceil(content), max), min);
};

/** Milliseconds without a layout event before the height is updated: one layout, or an animation, emits many. */
const debounceTime = 30;

/**
 * Calculates the height of a sheet from its content. Before the content is measured, or if it scrolls by itself, uses
 * `snapPoints`, or else the minimum height: a sheet can grow while it opens, but never shrinks.
 */
export const useFittingHeight = (snapPoints?: SnapPoint[]) => {
  const screen = useWindowDimensions().height;
  const [content, setContent] = useState<number>();
  const [measure] = useState(() => {
    const sizes = { sheet: 0, scroll: 0, content: 0 };
    let timer: ReturnType<typeof setTimeout> | undefined;
    const settle = () => {
      const next = sizes.content && sizes.sheet - sizes.scroll + sizes.content + sheetHandleHeight;
      setContent((last = 0) => {
        // Keep the height while the user is typing, even if a search has few results.
        const isUnchanged = Math.abs(next - last) < 2 || (next < last && Keyboard.isVisible());
        return isUnchanged ? last : next;
      });
    };
    return {
      tell: (changed: Partial<typeof sizes>) => {
        Object.assign(sizes, changed);
        clearTimeout(timer);
        timer = setTimeout(settle, debounceTime);
      },
      stop: () => clearTimeout(timer),
    };
  });
  useEffect(() => measure.stop, [measure]);
  return {
    tell: measure.tell,
    heights: content
      ? [fitSheetHeight(content, screen, snapPoints?.[0])]
      : (snapPoints ?? [fitSheetHeight(0, screen)]),
  };
};

interface Props extends ScrollViewProps {
  tell: ReturnType<typeof useFittingHeight>['tell'];
}

const heightOf = ({ nativeEvent }: LayoutChangeEvent) => nativeEvent.layout.height;

/** Scroll view of a sheet, with an arrow while there is more content below. */
export const FittingScroll = ({ tell, contentContainerStyle, children, ...props }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [scroll, setScroll] = useState(0);
  const [content, setContent] = useState(0);
  const [isAtEnd, setAtEnd] = useState(false);
  useEffect(() => () => tell({ content: 0 }), [tell]);
  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    setAtEnd(nativeEvent.contentOffset.y + scroll > content - 16);
  return (
    <>
      <BottomSheetScrollView
        {...props}
        contentContainerStyle={style.whole}
        onLayout={(event) => {
          setScroll(heightOf(event));
          tell({ scroll: heightOf(event) });
        }}
        onScroll={follow}
      >
        <View
          style={contentContainerStyle}
          onLayout={(event) => {
            setContent(heightOf(event));
            tell({ content: heightOf(event) });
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
  whole: { flexGrow: 1 },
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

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
import { sheetHandleHeight } from './sheetPieces';

const heightIn = (screen: number, point: SnapPoint = 0) =>
  typeof point === 'number' ? point : (screen * Number.parseFloat(point)) / 100;

/** As high as the content, but neither a sliver nor, unless its opener has asked for more, the whole screen. */
export const fittingHeight = (content: number, screen: number, asked?: SnapPoint): number => {
  const lowest = 258 + Constants.safeBottom;
  const highest = Math.max(0.9 * screen, heightIn(screen, asked));
  return Math.max(Math.min(Math.ceil(content), highest), lowest);
};

/** Sizes of one layout come one after the other, and many of them while the sheet moves. */
const untilQuiet = 30;

/**
 * Measures what a sheet scrolls and what stands around that. The sheet has the height that its opener guessed until
 * then, and where the content scrolls by itself. Without a guess it begins low: it may grow on its way in, but never
 * comes back down.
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
        // What is being typed into stays in its place, however little is found.
        const isKept = Math.abs(next - last) < 2 || (next < last && Keyboard.isVisible());
        return isKept ? last : next;
      });
    };
    return {
      tell: (told: Partial<typeof sizes>) => {
        Object.assign(sizes, told);
        clearTimeout(timer);
        timer = setTimeout(settle, untilQuiet);
      },
      stop: () => clearTimeout(timer),
    };
  });
  useEffect(() => measure.stop, [measure]);
  return {
    tell: measure.tell,
    heights: content
      ? [fittingHeight(content, screen, snapPoints?.[0])]
      : (snapPoints ?? [fittingHeight(0, screen)]),
  };
};

interface Props extends ScrollViewProps {
  tell: ReturnType<typeof useFittingHeight>['tell'];
}

const heightOf = ({ nativeEvent }: LayoutChangeEvent) => nativeEvent.layout.height;

/** What a sheet scrolls, with a hint as long as more lies below. */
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
    // It stands on the edge of what scrolls: half of it covers no line, and it touches no button.
    marginBottom: -8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    borderWidth: 1,
    borderColor: t.frame,
    backgroundColor: t.card,
  },
}));

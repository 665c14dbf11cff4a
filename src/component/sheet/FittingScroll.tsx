import { BottomSheetScrollView } from '@gorhom/bottom-sheet';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useEffect, useState } from 'react';
import {
  type LayoutChangeEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewProps,
  View,
} from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { SheetMeter } from './useFittingHeight';

interface Props extends ScrollViewProps {
  /** Reports heights to the sheet, which adapts its own height to the content. */
  report: SheetMeter['report'];
}

/** The arrow only appears if more content than this is hidden, in pixels. */
const minHiddenHeight = 16;

const heightOf = ({ nativeEvent }: LayoutChangeEvent) => nativeEvent.layout.height;

/** Scroll view of a sheet, with an arrow while there is more content below. */
export const FittingScroll = ({ report, contentContainerStyle, children, ...props }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [visibleHeight, setVisibleHeight] = useState(0);
  const [contentHeight, setContentHeight] = useState(0);
  const [isAtEnd, setAtEnd] = useState(false);
  // This scroll view disappears when the sheet's next content is a list that scrolls by itself. For such lists, a content height
  // of 0 gives the sheet a fixed height.
  useEffect(() => () => report({ content: 0 }), [report]);
  const handleScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
    setAtEnd(nativeEvent.contentOffset.y + visibleHeight > contentHeight - minHiddenHeight);
  const hasMore = contentHeight - visibleHeight > minHiddenHeight;
  return (
    <>
      <BottomSheetScrollView
        {...props}
        contentContainerStyle={style.fullHeight}
        onLayout={(event) => {
          setVisibleHeight(heightOf(event));
          report({ scroll: heightOf(event) });
        }}
        onScroll={handleScroll}
      >
        <View
          style={contentContainerStyle}
          onLayout={(event) => {
            setContentHeight(heightOf(event));
            report({ content: heightOf(event) });
          }}
        >
          {children}
        </View>
      </BottomSheetScrollView>
      {hasMore && !isAtEnd && (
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

/*
 * Renders a round arrow button that floats over its container and, when pressed, either runs the
 * caller's callback or scrolls the list behind `listRef`. The ref is read at the time of the
 * press, so a list that mounts later or is replaced is still found. The button doesn't follow the
 * scroll position itself: whoever renders it decides when it is visible.
 */
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import type { RefObject } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';
import { TouchableOpacity } from './TouchableOpacity';

/** Scroll methods of the different kinds of lists. */
interface ScrollableList {
  scrollToLocation?: (target: { sectionIndex: number; itemIndex: number }) => void;
  scrollToOffset?: (target: { offset: number }) => void;
  scrollTo?: (target: { y: number }) => void;
}

interface Props {
  listRef?: RefObject<ScrollableList | null>;
  style?: StyleProp<ViewStyle>;
  position?: 'left' | 'right';
  iconStyle?: StyleProp<ViewStyle>;
  /** Replaces the default scrolling. */
  backToTopCallBack?: () => void;
  bottom?: number;
}

/** Scroll position in pixels from which `useBackToTop` shows the button. */
export const showTopViewHeight = Constants.screenHeight / 2;

const scrollToTop = (list: ScrollableList) => {
  // The order matters, as a list can have `scrollTo` besides its own method. A list with none of
  // the three stays where it is.
  if (list.scrollToLocation) list.scrollToLocation({ sectionIndex: 0, itemIndex: 0 });
  else if (list.scrollToOffset) list.scrollToOffset({ offset: 0 });
  else list.scrollTo?.({ y: 0 });
};

/** Scrolls to the top of a long page. */
export const BackToTopButton = (props: Props) => {
  const { listRef, style, position = 'right', iconStyle, backToTopCallBack, bottom = 30 } = props;
  const st = useStr();
  const defaultStyle = useStyle(styles);
  const { accent } = useTheme();
  // The callback wins even if `listRef` is given. With neither, or while the list isn't mounted, a
  // press does nothing.
  const handlePress = () => {
    if (backToTopCallBack) backToTopCallBack();
    else if (listRef?.current) scrollToTop(listRef.current);
  };
  // `position` becomes a style key: 'left' with the default `bottom` gives `{ left: 18, bottom: 30
  // }`. As `style` comes last, it can override both distances.
  return (
    <TouchableOpacity
      aria-label={st('page_back_top')}
      hitSlop={4}
      onPress={handlePress}
      style={[defaultStyle.button, { [position]: 18, bottom }, style]}
    >
      <View style={[defaultStyle.icon, iconStyle]}>
        <ArrowUp size={20} color={accent} />
      </View>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  button: { position: 'absolute' },
  icon: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: t.divider,
    backgroundColor: t.raised,
  },
}));

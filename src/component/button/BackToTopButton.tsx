import ArrowUp from 'lucide-react-native/icons/arrow-up';
import type { RefObject } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';
import { TouchableOpacity } from './TouchableOpacity';

/** What lists and scrolling views can do: each kind has its own way to the top. */
interface Scrolling {
  scrollToLocation?: (place: { sectionIndex: number; itemIndex: number }) => void;
  scrollToOffset?: (place: { offset: number }) => void;
  scrollTo?: (place: { y: number }) => void;
}

interface Props {
  listRef?: RefObject<Scrolling | null>;
  style?: StyleProp<ViewStyle>;
  position?: 'left' | 'right';
  iconStyle?: StyleProp<ViewStyle>;
  /** Takes the place of the scrolling. */
  backToTopCallBack?: () => void;
  bottom?: number;
}

/** Pages show the way back once they are scrolled further than this. */
export const showTopViewHeight = Constants.screenHeight / 2;

const scrollUp = (list: Scrolling) => {
  if (list.scrollToLocation) list.scrollToLocation({ sectionIndex: 0, itemIndex: 0 });
  else if (list.scrollToOffset) list.scrollToOffset({ offset: 0 });
  else list.scrollTo?.({ y: 0 });
};

/** Brings the reader of a long page back to its top. */
export const BackToTopButton = (props: Props) => {
  const { listRef, style, position = 'right', iconStyle, backToTopCallBack, bottom = 30 } = props;
  const st = useStr();
  const own = useStyle(styles);
  const { accent } = useTheme();
  const goUp = () => {
    if (backToTopCallBack) backToTopCallBack();
    else if (listRef?.current) scrollUp(listRef.current);
  };
  return (
    <TouchableOpacity
      aria-label={st('page_back_top')}
      hitSlop={4}
      onPress={goUp}
      style={[own.button, { [position]: 18, bottom }, style]}
    >
      <View style={[own.icon, iconStyle]}>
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

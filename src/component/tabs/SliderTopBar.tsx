import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FigureText } from '@/component/text/FigureText';

interface SliderBarProps {
  items: { title: string; value: number }[];
  value: number;
  onSelected: (value: number) => void;
  disabledItems?: number[];
  style?: StyleProp<ViewStyle>;
}

/** Parts of a bar, one of them lit. */
export const SliderBar = ({ items, value, onSelected, disabledItems, style }: SliderBarProps) => {
  const own = useStyle(styles);
  return (
    <View role="tablist" style={[own.bar, style]}>
      {items.map((item) => {
        const isChosen = item.value === value;
        const isDisabled = disabledItems?.includes(item.value);
        // A single word would be cut in two where it has no room; so would words that hold together.
        const Title = /[^\S\u00A0]/.test(item.title) ? Text : FigureText;
        return (
          <TouchableOpacity
            key={item.value}
            role="tab"
            aria-selected={isChosen}
            disabled={isDisabled}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={() => onSelected(item.value)}
            style={[own.part, items.length > 3 && own.byWords, isChosen && own.chosen]}
          >
            <Title
              numberOfLines={Title === Text ? 2 : 1}
              maxFontSizeMultiplier={2}
              style={[own.title, isChosen && own.chosenTitle, isDisabled && own.disabled]}
            >
              {item.title}
            </Title>
          </TouchableOpacity>
        );
      })}
    </View>
  );
};

interface TopBarProps {
  items: { title: string }[];
  index: number;
  onSelected: (index: number) => void;
  disabledItems?: number[];
  style?: StyleProp<ViewStyle>;
}

/** The same, by position. */
export const SliderTopBar = ({ items, index, ...bar }: TopBarProps) => (
  <SliderBar {...bar} value={index} items={items.map((item, value) => ({ ...item, value }))} />
);

const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', padding: 2, borderRadius: corner.control, backgroundColor: t.bgSub },
  part: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: '0%',
    minHeight: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
    paddingHorizontal: 4,
  },
  // Where many share the bar, a long word would be cut in two.
  byWords: { flexBasis: 'auto' },
  chosen: { backgroundColor: t.raised },
  title: { ...font.label, textAlign: 'center', color: t.accentSub },
  chosenTitle: { color: t.accent, fontWeight: '600' },
  disabled: { color: t.secondarySub },
}));

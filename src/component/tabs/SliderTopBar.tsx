import { useState } from 'react';
import { type StyleProp, Text, useWindowDimensions, View, type ViewStyle } from 'react-native';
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

/** A single word would be cut in two where it has no room; so would words that hold together. */
const isWhole = (title: string) => !/[^\S\u00A0]/.test(title);

/** Of most letters at their usual size. */
const letterWidth = 6.2;
const mostScale = 2;

/** Parts of a bar, one of them lit. */
export const SliderBar = ({ items, value, onSelected, disabledItems, style }: SliderBarProps) => {
  const own = useStyle(styles);
  const { fontScale } = useWindowDimensions();
  const [width, setWidth] = useState(Number.POSITIVE_INFINITY);
  const longest = Math.max(...items.map(({ title }) => (isWhole(title) ? title.length : 0)));
  const isTight = longest * letterWidth * Math.min(fontScale, mostScale) + 8 > width / items.length;
  return (
    <View
      role="tablist"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[own.bar, style]}
    >
      {items.map((item) => {
        const isChosen = item.value === value;
        const isDisabled = disabledItems?.includes(item.value);
        const Title = isWhole(item.title) ? FigureText : Text;
        return (
          <TouchableOpacity
            key={item.value}
            role="tab"
            aria-selected={isChosen}
            disabled={isDisabled}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={() => onSelected(item.value)}
            style={[own.part, (items.length > 3 || isTight) && own.byWords, isChosen && own.chosen]}
          >
            <Title
              numberOfLines={Title === Text ? 2 : 1}
              maxFontSizeMultiplier={mostScale}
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
  bar: { flexDirection: 'row', padding: 2, borderRadius: corner.control, backgroundColor: t.fill },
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
  // Where many share the bar, a long word would be cut in two. What has too little room shrinks, and all titles alike.
  byWords: { flexBasis: 'auto' },
  chosen: { backgroundColor: t.chosen },
  title: { ...font.label, textAlign: 'center', color: t.accentSub },
  chosenTitle: { color: t.accent, fontWeight: '600' },
  disabled: { color: t.secondarySub },
}));

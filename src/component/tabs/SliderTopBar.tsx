import { useState } from 'react';
import { type StyleProp, Text, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ShrinkingText } from '@/component/text/ShrinkingText';

interface SliderBarProps {
  items: { title: string; value: number }[];
  value: number;
  onSelected: (value: number) => void;
  /** Values of the disabled items. */
  disabledItems?: number[];
  style?: StyleProp<ViewStyle>;
}

/** Whether a title has no space at which it could wrap to a second line. Non-breaking spaces (`\u00A0`) don't count. */
const isUnbreakable = (title: string) => !/[^\S\u00A0]/.test(title);

/** Average letter width in pixels at the normal font size. */
const letterWidth = 6.2;
const maxFontScale = 2;
/** Pixels on each side of a title. */
const segmentPadding = 4;

/** A segmented control: a row of segments, such as "Buy" and "Sell", of which one is selected. */
export const SliderBar = ({ items, value, onSelected, disabledItems, style }: SliderBarProps) => {
  const ownStyle = useStyle(styles);
  const { fontScale } = useWindowDimensions();
  const [width, setWidth] = useState(Number.POSITIVE_INFINITY);
  const longestLength = Math.max(...items.map(({ title }) => (isUnbreakable(title) ? title.length : 0)));
  const longestWidth = longestLength * letterWidth * Math.min(fontScale, maxFontScale) + 2 * segmentPadding;
  const isTooWideForSegment = longestWidth > width / items.length;
  // Segments are equally wide if there are few and all titles fit.
  const areWidthsEqual = items.length <= 3 && !isTooWideForSegment;
  return (
    <View
      role="tablist"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[ownStyle.bar, style]}
    >
      {items.map((item) => {
        const isSelected = item.value === value;
        const isDisabled = disabledItems?.includes(item.value);
        const Title = isUnbreakable(item.title) ? ShrinkingText : Text;
        return (
          <TouchableOpacity
            key={item.value}
            role="tab"
            aria-selected={isSelected}
            disabled={isDisabled}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={() => onSelected(item.value)}
            style={[
              ownStyle.segment,
              !areWidthsEqual && ownStyle.titleWidthSegment,
              isSelected && ownStyle.selectedSegment,
            ]}
          >
            <Title
              numberOfLines={Title === Text ? 2 : 1}
              maxFontSizeMultiplier={maxFontScale}
              style={[ownStyle.title, isSelected && ownStyle.selectedTitle, isDisabled && ownStyle.disabled]}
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
  /** Indexes of the disabled items. */
  disabledItems?: number[];
  style?: StyleProp<ViewStyle>;
}

/** A `SliderBar` with the index as the value. */
export const SliderTopBar = ({ items, index, ...bar }: TopBarProps) => (
  <SliderBar {...bar} value={index} items={items.map((item, value) => ({ ...item, value }))} />
);

const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', padding: 2, borderRadius: corner.control, backgroundColor: t.fill },
  segment: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: '0%',
    minHeight: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
    paddingHorizontal: segmentPadding,
  },
  // As wide as its title needs, as equal widths would break a long word. If the space is too small, all titles shrink equally.
  titleWidthSegment: { flexBasis: 'auto' },
  selectedSegment: { backgroundColor: t.chosen },
  title: { ...font.label, textAlign: 'center', color: t.accentSub },
  selectedTitle: { color: t.accent, fontWeight: '600' },
  disabled: { color: t.secondarySub },
}));

/*
 * Renders a row with one button per entry and reports a press only by the entry's index. Strings
 * become styled text, while other nodes are rendered as they are.
 */
import type { ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useTextInputStyle } from './useTextInputStyle';

/**
 * Strings in `tag` serve as React keys, so they must differ from each other.
 */
export interface FieldButtonsProps {
  /** Buttons that fill the field. */
  tag?: (string | ReactNode)[];
  /**
   * Applies to all buttons at once. Only strings turn grey, so other nodes have to show the state
   * themselves.
   */
  tagDisabled?: boolean;
  /**
   * Comes after the disabled colours, so a `backgroundColor` given here also applies to disabled
   * buttons.
   */
  tagWrapStyle?: StyleProp<ViewStyle>;
  tagTextStyle?: StyleProp<TextStyle>;
  /**
   * Gets the position in `tag`: with `['25%', '50%']`, the second button passes 1.
   */
  onSelectTagIndex?: (index: number) => void;
}

/** Small buttons at the end of a field. */
export const FieldButtons = ({
  tag,
  tagDisabled,
  tagWrapStyle,
  tagTextStyle,
  onSelectTagIndex,
}: FieldButtonsProps) => {
  const defaultStyle = useTextInputStyle();
  const { divider, secondarySub } = useTheme();
  return (
    <View style={defaultStyle.tagContainer}>
      {tag?.map((entry, index) => (
        <TouchableOpacity
          key={typeof entry === 'string' ? entry : index}
          disabled={tagDisabled}
          hitSlop={{ top: 10, bottom: 10 }}
          onPress={() => onSelectTagIndex?.(index)}
          style={
            typeof entry === 'string' && [
              defaultStyle.tagView,
              tagDisabled && { backgroundColor: divider },
              tagWrapStyle,
            ]
          }
        >
          {typeof entry === 'string' ? (
            <Text style={[defaultStyle.tagText, tagDisabled && { color: secondarySub }, tagTextStyle]}>
              {entry}
            </Text>
          ) : (
            entry
          )}
        </TouchableOpacity>
      ))}
    </View>
  );
};

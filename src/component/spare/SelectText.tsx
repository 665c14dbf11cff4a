// Spare: not used by any page at present.

import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  text: string;
  selected: boolean;
  onSelected?: (text: string) => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A selectable chip. The text of a disabled chip isn't highlighted, but a tap still calls `onSelected`. */
export const SelectText = ({ text, selected, onSelected, disabled = false, style, textStyle }: Props) => {
  const ownStyle = useStyle(styles);
  const theme = useTheme();
  // Changes with each tap on an enabled chip, before the parent updates `selected`. Later changes of `selected` don't affect it.
  const [isHighlighted, setHighlighted] = useState(selected);
  const hasWidth = StyleSheet.flatten(style)?.width !== undefined;
  const defaultColor = disabled ? theme.frame : theme.secondary;
  return (
    <TouchableOpacity
      role="button"
      aria-pressed={selected}
      hitSlop={{ top: 4, bottom: 4 }}
      onPress={() => {
        if (!disabled) setHighlighted(!selected);
        onSelected?.(text);
      }}
      style={[
        ownStyle.chip,
        { paddingHorizontal: hasWidth ? 0 : 20 },
        { borderColor: isHighlighted ? theme.colorPrimary : theme.frame },
        selected && { backgroundColor: theme.primaryL1 },
        style,
      ]}
    >
      <Text
        style={[ownStyle.text, { color: isHighlighted && !disabled ? theme.link : defaultColor }, textStyle]}
      >
        {text}
      </Text>
    </TouchableOpacity>
  );
};

const styles = createStyles(() => ({
  chip: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 52,
    borderWidth: 0.5,
    paddingVertical: 10,
  },
  text: { fontSize: 14, fontWeight: '500' },
}));

// Spare: part of the component library, but no page uses it at present.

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

/**
 * A selectable chip. Its border and text respond to a tap immediately. The background follows once the caller has accepted the tap,
 * and has updated `selected`.
 */
export const SelectText = ({ text, selected, onSelected, disabled = false, style, textStyle }: Props) => {
  const ownStyle = useStyle(styles);
  const theme = useTheme();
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
        // Also called for a disabled chip, so that the caller can explain why it is disabled.
        onSelected?.(text);
      }}
      style={[
        ownStyle.chip,
        { paddingHorizontal: hasWidth ? 0 : 20 },
        { borderColor: isHighlighted ? theme.velkor : theme.frame },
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

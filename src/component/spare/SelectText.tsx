import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

// Spare: a piece of the kit that no page shows today.

interface Props {
  text: string;
  selected: boolean;
  onSelected?: (text: string) => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A chip that lights up when it is chosen. A disabled one does not, but still tells that it was pressed. */
export const SelectText = ({ text, selected, onSelected, disabled = false, style, textStyle }: Props) => {
  const own = useStyle(styles);
  const theme = useTheme();
  const [isLit, setLit] = useState(selected);
  const hasWidth = StyleSheet.flatten(style)?.width !== undefined;
  const quietColor = disabled ? theme.frame : theme.secondary;
  return (
    <TouchableOpacity
      role="button"
      aria-pressed={selected}
      hitSlop={{ top: 4, bottom: 4 }}
      onPress={() => {
        if (!disabled) setLit(!selected);
        onSelected?.(text);
      }}
      style={[
        own.chip,
        { paddingHorizontal: hasWidth ? 0 : 20 },
        { borderColor: isLit ? theme.colorPrimary : theme.frame },
        selected && { backgroundColor: theme.primaryL1 },
        style,
      ]}
    >
      <Text style={[own.text, { color: isLit && !disabled ? theme.link : quietColor }, textStyle]}>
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

/*
 * Provides the two layout parts of a list row: a pressable frame that puts its children side by
 * side, and a right-aligned pair of lines for its end. Neither knows what it shows, so the caller
 * formats all values.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ShrinkingText } from '@/component/text/ShrinkingText';

interface RowProps {
  onPress: () => void;
  children: ReactNode;
  /**
   * Applied after the row's own style, so it can override the padding or height.
   */
  style?: StyleProp<ViewStyle>;
}

/** Row for a token or transaction. It starts with `TokenName`, and ends with `RowFigures`. */
export const TokenRow = ({ onPress, children, style }: RowProps) => {
  const ownStyle = useStyle(styles);
  return (
    <TouchableOpacity onPress={onPress} style={[ownStyle.row, style]}>
      {children}
    </TouchableOpacity>
  );
};

interface FiguresProps {
  /** Text, like `detail` below it. */
  children: ReactNode;
  detail: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Values at the end of a row, on two lines. */
export const RowFigures = ({ children, detail, style }: FiguresProps) => {
  const ownStyle = useStyle(styles);
  return (
    <View style={[ownStyle.figures, style]}>
      <ShrinkingText style={ownStyle.figure}>{children}</ShrinkingText>
      <ShrinkingText style={ownStyle.detail}>{detail}</ShrinkingText>
    </View>
  );
};

/**
 * `maxWidth` reserves space for the name: a row 360 wide has 328 inside its padding, of which the
 * figures get at most about 184. Longer ones are left to `ShrinkingText`.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  figures: { maxWidth: '56%', alignItems: 'flex-end', gap: 2 },
  figure: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

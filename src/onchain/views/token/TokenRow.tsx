import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FigureText } from '@/component/text/FigureText';

interface RowProps {
  onPress: () => void;
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A token, or what was done with it, in a list: `TokenName` comes first, `RowFigures` last. */
export const TokenRow = ({ onPress, children, style }: RowProps) => {
  const own = useStyle(styles);
  return (
    <TouchableOpacity onPress={onPress} style={[own.row, style]}>
      {children}
    </TouchableOpacity>
  );
};

interface FiguresProps {
  /** A text, as is the line below it. */
  children: ReactNode;
  detail: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** What a row counts, and what is to be known of that. */
export const RowFigures = ({ children, detail, style }: FiguresProps) => {
  const own = useStyle(styles);
  return (
    <View style={[own.figures, style]}>
      <FigureText style={own.figure}>{children}</FigureText>
      <FigureText style={own.detail}>{detail}</FigureText>
    </View>
  );
};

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

/*
 * Stacks a caption, a large number and an optional explanation, all given as finished texts.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  caption: string;
  figure: string;
  /** Explanation below the number. */
  children?: ReactNode;
}

/** The main number of an investment page. */
export const MainFigure = ({ caption, figure, children }: Props) => {
  const style = useStyle(styles);
  // React Native needs text to be inside a Text, so a string is wrapped here and gets the style of
  // the caption. Other children are rendered as they are and bring their own.
  return (
    <View>
      <Text style={style.text}>{caption}</Text>
      <Text role="heading" style={style.figure}>
        {figure}
      </Text>
      {typeof children === 'string' ? <Text style={style.text}>{children}</Text> : children}
    </View>
  );
};

/**
 * Digits of equal width keep the number from shifting sideways when it changes.
 */
const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  figure: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));

/*
 * Lays out one titled block of a page: a heading, an optional explanation and then the content.
 * The `heading` role lets screen readers recognise the title.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  title: string;
  text?: string;
  children: ReactNode;
}

export const Section = ({ title, text, children }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {text !== undefined && <Text style={style.text}>{text}</Text>}
      {children}
    </View>
  );
};

/**
 * The margin adds to the gap: content starts 8 + 4 = 12 below an explanation, but 8 below a title
 * alone.
 */
const styles = createStyles((t) => ({
  section: { gap: 8 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { marginBottom: 4, ...font.body, color: t.secondary },
}));

/*
 * Puts a heading, with an optional period next to it, above any content.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  title: string;
  /** Period of the values in this section. */
  period?: string;
  children: ReactNode;
}

/**
 * The content gets no padding at the sides, so rows that can be tapped reach the edges of the
 * screen and have to bring their own.
 */
export const Section = ({ title, period, children }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.section}>
      <View style={style.line}>
        <Text role="heading" style={style.title}>
          {title}
        </Text>
        {period !== undefined && <Text style={style.period}>{period}</Text>}
      </View>
      {children}
    </View>
  );
};

/**
 * If large text leaves no room for the period, it wraps below the title.
 */
const styles = createStyles((t) => ({
  section: { gap: 8 },
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    columnGap: 8,
    paddingHorizontal: 16,
  },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  period: { ...font.label, color: t.secondary },
}));

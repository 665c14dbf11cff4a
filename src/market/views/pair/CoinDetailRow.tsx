/*
 * Lays out one line of a detail list, with the title at the start and the value at the end.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  title: string;
  /**
   * A string gets the row's value style. Elements are rendered as they are, so they bring their
   * own.
   */
  children: ReactNode;
}

/** Row with a title and a value. */
export const CoinDetailRow = ({ title, children }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.title}>{title}</Text>
      {typeof children === 'string' ? <Text style={style.value}>{children}</Text> : children}
    </View>
  );
};

/**
 * `minHeight` and `flexShrink` let a long value wrap and the row grow.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 24,
  },
  title: { ...font.body, color: t.secondary },
  value: { flexShrink: 1, textAlign: 'right', ...font.body, color: t.accent },
}));

/*
 * Lays out one step of a guide: a round badge with the number beside a heading, and the caller's
 * content below them.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  /**
   * Set by the caller, as nothing here counts the steps. Screen readers skip the badge and get
   * only the title, as a level 2 heading.
   */
  number: number;
  title: string;
  children: ReactNode;
}

/** A numbered step of a guide. */
export const GuideStep = ({ number, title, children }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.step}>
      <View style={style.header}>
        <View aria-hidden style={style.numberBadge}>
          <Text style={style.number}>{number}</Text>
        </View>
        <Text role="heading" aria-level={2} style={style.title}>
          {title}
        </Text>
      </View>
      {children}
    </View>
  );
};

/**
 * The badge is a circle because its radius is half of its side of 24. `flex: 1` lets a long title
 * wrap beside it.
 */
const styles = createStyles((t) => ({
  step: { gap: 12 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  numberBadge: {
    width: 24,
    height: 24,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  number: { fontSize: 12, fontWeight: '600', color: t.accent },
  title: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
}));

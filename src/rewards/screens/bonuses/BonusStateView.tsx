import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Bonus } from '@/rewards/bonuses/bonuses';
import { BonusTicket } from '@/rewards/views/BonusTicket';

interface Props {
  bonus?: Bonus;
  /** Set if the title isn't shown elsewhere on the page. */
  title?: string;
  text?: string;
  children?: ReactNode;
  /** The bonus was used or has expired. */
  isPast?: boolean;
  /** Adapts the colors to the background of a sheet. */
  isOnSheet?: boolean;
}

/** A bonus with a description of its state. */
export const BonusStateView = ({ bonus, title, text, children, isPast, isOnSheet }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.column}>
      {bonus && <BonusTicket bonus={bonus} isPast={isPast} isOnSheet={isOnSheet} />}
      {title !== undefined && <Text style={style.title}>{title}</Text>}
      {Boolean(text) && <Text style={style.text}>{text}</Text>}
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { gap: 12 },
  title: { marginTop: 8, ...font.title, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
}));

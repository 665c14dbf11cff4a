import { memo, type ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ButtonSurface } from '@/component/button/buttonSurface';
import { Constants } from '@/platform/build/constants';

interface Props {
  /** A frame instead of a grey background, for lists of many cards. Buttons inside keep their style. */
  isFramed?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A group of related content. On its grey background, grey buttons become raised ones. */
export const Card = ({ isFramed = false, style, children }: Props) => {
  const defaultStyle = useStyle(styles);
  if (isFramed) return <View style={[defaultStyle.framed, style]}>{children}</View>;
  return (
    <ButtonSurface value="card">
      <View style={[defaultStyle.card, style]}>{children}</View>
    </ButtonSurface>
  );
};

interface ItemProps {
  title: ReactNode;
  subTitle: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** A row of a card. `subTitle` is the value at its end. */
export const CardItem = memo(({ title, subTitle, style }: ItemProps) => {
  const defaultStyle = useStyle(styles);
  return (
    <View style={[defaultStyle.item, style]}>
      <Text style={defaultStyle.title}>{title}</Text>
      <Text style={defaultStyle.value}>{subTitle}</Text>
    </View>
  );
});

const styles = createStyles((t) => ({
  card: { padding: 12, gap: 6, borderRadius: corner.card, backgroundColor: t.bgSub },
  framed: {
    gap: 12,
    padding: 16,
    borderWidth: 1,
    borderRadius: corner.card,
    borderColor: t.divider,
    backgroundColor: t.card,
  },
  item: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 20 },
  title: { ...font.label, color: t.accentSub },
  value: {
    // Aligns the value to the end, also if it wraps to the next line.
    marginStart: 'auto',
    ...font.label,
    fontWeight: Constants.bold,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));

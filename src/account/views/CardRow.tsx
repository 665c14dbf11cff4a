/*
 * A pressable row with the caller's icon, its texts and a forward arrow.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  icon: ReactNode;
  /**
   * Stacked in a column that takes the width left by the icon, which keeps the arrow at the end of
   * the row even if the texts are short.
   */
  children: ReactNode;
  onPress: () => void;
}

/** A card in a list of the account's devices or passkeys. Opens its details. */
export const CardRow = ({ icon, children, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  return (
    <TouchableOpacity onPress={onPress} style={style.card}>
      {icon}
      <View style={style.texts}>{children}</View>
      <ForwardArrow size={20} color={secondarySub} />
    </TouchableOpacity>
  );
};

/**
 * The height is a minimum, so a card grows with its texts.
 */
const styles = createStyles((t) => ({
  card: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  texts: { flex: 1, gap: 2 },
}));

/*
 * Puts a title above its content, with equal spacing for the parts of the overview. With
 * `onPress`, the title becomes a link with an arrow; otherwise it is plain text.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  title: string;
  /** Opens the complete list. */
  onPress?: () => void;
  children: ReactNode;
}

/** Section of the overview with a title. */
export const Section = ({ title, onPress, children }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Shared by both variants, so the title stays a heading for screen readers inside the link as
  // well.
  const name = (
    <Text role="heading" style={style.title}>
      {title}
    </Text>
  );
  return (
    <View style={style.section}>
      {onPress ? (
        <TouchableOpacity role="link" hitSlop={12} onPress={onPress} style={style.link}>
          {name}
          <ForwardArrow size={16} color={secondary} />
        </TouchableOpacity>
      ) : (
        name
      )}
      {children}
    </View>
  );
};

/**
 * `alignSelf` keeps the link as wide as its title and arrow; otherwise it would stretch over the
 * row and react to touches on the empty space.
 */
const styles = createStyles((t) => ({
  section: { gap: 12, paddingHorizontal: 16 },
  link: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 4 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
}));

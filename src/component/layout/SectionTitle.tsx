/*
 * Renders a heading and an arrow as a single link, so that a tap on either calls `onPress`. The
 * arrow follows the reading direction by itself.
 */
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

interface Props {
  title: string;
  /** Opens the page with the complete section. */
  onPress: () => void;
}

/** Title of a section, with a link to its own page. */
export const SectionTitle = ({ title, onPress }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity role="link" onPress={onPress} style={style.line}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      <ForwardArrow size={20} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * `flex-start` keeps the link as wide as its content in a column; stretched, it would also react
 * to taps in the empty space beside the title.
 */
const styles = createStyles((t) => ({
  line: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 4,
    paddingHorizontal: 16,
  },
  title: { ...font.title, fontWeight: '600', color: t.accent },
}));

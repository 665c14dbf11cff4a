/*
 * Shows an icon and a message in a tinted box, as a hint or as a danger. One flag selects both the
 * color of the content and the background, so the two stay in step.
 */
import Info from 'lucide-react-native/icons/info';
import { View, type ViewProps } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ErrorText } from '@/component/text/ErrorText';

interface Props extends ViewProps {
  message: string;
  /** Highlights a danger instead of a hint. */
  isRedHighlight?: boolean;
}

/** Warning on a page or sheet. */
export const WarningHintView = ({ message, isRedHighlight = false, style, ...view }: Props) => {
  const ownStyle = useStyle(styles);
  const { error, colorWarning } = useTheme();
  // Shared by the icon and the text. The background is switched separately, by the `danger` style.
  const color = isRedHighlight ? error : colorWarning;
  return (
    <View {...view} style={[ownStyle.box, isRedHighlight && ownStyle.danger, style]}>
      <Info size={16} color={color} style={ownStyle.icon} />
      <ErrorText style={[ownStyle.text, { color }]}>{message}</ErrorText>
    </View>
  );
};

/**
 * `danger` must come after `box` to replace its background. Its two appended digits require
 * `t.error` to be a six-digit hex color: hex 14 is 20, and 20 / 255 is about 0.08.
 */
const styles = createStyles((t) => ({
  box: {
    flexDirection: 'row',
    gap: 8,
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.isDark ? 'rgba(204, 99, 0, 0.12)' : t.notice,
  },
  // 14 is an opacity of 8%.
  danger: { backgroundColor: `${t.error}14` },
  icon: { marginTop: 1 },
  // Breaks long addresses.
  text: { flex: 1, minWidth: 0, ...font.label },
}));

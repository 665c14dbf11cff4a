import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import CircleX from 'lucide-react-native/icons/circle-x';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { Constants } from '@/platform/constants';
import { TouchableOpacity } from '../button/TouchableOpacity';
import { useDialogTitleId } from '../overlay/dialogTitle';

interface TitleProps {
  title: ReactNode;
  textColor?: string;
  fontSize?: number;
  titleContainerStyle?: StyleProp<ViewStyle>;
}

export const SheetTitle = ({ title, textColor, fontSize, titleContainerStyle }: TitleProps) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  const look = { fontSize: fontSize || 20, color: textColor ?? accent };
  return (
    <View style={[style.title, titleContainerStyle]}>
      <Text id={useDialogTitleId()} role="heading" style={[style.titleText, look]}>
        {title}
      </Text>
    </View>
  );
};

export const SettingsBottomSheetTitle = ({ text }: { text: string }) => (
  <Text id={useDialogTitleId()} role="heading" style={useStyle(styles).settingsTitle}>
    {text}
  </Text>
);

/** A title with, at its end, the way out. */
export const SingleSheetHeader = ({ title, onClose }: { title: string; onClose?: () => void }) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const st = useStr();
  return (
    <View style={style.header}>
      <Text id={useDialogTitleId()} role="heading" style={style.headerText}>
        {title}
      </Text>
      {onClose ? (
        <TouchableOpacity aria-label={st('common_close')} hitSlop={12} onPress={onClose}>
          <CircleX size={20} color={theme.accent} />
        </TouchableOpacity>
      ) : (
        <View />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  title: { paddingHorizontal: 24, paddingVertical: 16, marginBottom: 8 },
  titleText: { lineHeight: 28, fontWeight: '600', fontFamily: Constants.MiSans_D, textAlign: 'center' },
  settingsTitle: {
    fontSize: 20,
    lineHeight: 28,
    fontWeight: Constants.bold,
    color: t.accent,
    textAlign: 'center',
  },
  header: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    paddingStart: 24,
    paddingEnd: 25.5,
  },
  headerText: { flexShrink: 1, fontSize: 17, lineHeight: 23.8, fontWeight: Constants.bold, color: t.accent },
}));

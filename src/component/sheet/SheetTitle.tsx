/*
 * Renders the header row of a sheet: the title, and a close button if there is a handler for it.
 * The title carries the id from `useDialogTitleId`, which `SheetFrame` gives to its text content
 * only when there is no title.
 */
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';

interface TitleProps {
  title: ReactNode;
  /** Shows a close button. */
  onClose?: () => void;
  textColor?: string;
  /**
   * Default: 20, also for 0. The line height stays 28 for any size.
   */
  fontSize?: number;
  /**
   * Applied after the row's own style, so it can replace single values, such as the horizontal
   * padding.
   */
  titleContainerStyle?: StyleProp<ViewStyle>;
}

export const SheetTitle = ({ title, onClose, textColor, fontSize, titleContainerStyle }: TitleProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent, secondary } = useTheme();
  return (
    <View style={[style.row, titleContainerStyle]}>
      <Text
        id={useDialogTitleId()}
        role="heading"
        style={[style.text, { fontSize: fontSize || 20, color: textColor ?? accent }]}
      >
        {title}
      </Text>
      {onClose && (
        <TouchableOpacity aria-label={st('common_close')} onPress={onClose} style={style.close}>
          <View style={style.circle}>
            <X size={16} strokeWidth={2.5} color={secondary} />
          </View>
        </TouchableOpacity>
      )}
    </View>
  );
};

/** Title of a sheet whose content has its own padding. */
export const SettingsBottomSheetTitle = ({ text }: { text: string }) => (
  <SheetTitle title={text} titleContainerStyle={{ paddingHorizontal: 0 }} />
);

/**
 * The close button's margins take 16 off its height: 44 - 16 = 28, the line height of the title.
 * The circle of 32 leaves 6 on each side of the 44 wide button, which `marginEnd` cancels, so that
 * the circle ends exactly at the row's padding.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 12 },
  text: { flex: 1, lineHeight: 28, fontWeight: '600' },
  // Touch height of 44, without increasing the height of the title.
  close: {
    width: 44,
    height: 44,
    marginVertical: -8,
    marginEnd: -6,
    alignItems: 'center',
    justifyContent: 'center',
  },
  circle: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
}));

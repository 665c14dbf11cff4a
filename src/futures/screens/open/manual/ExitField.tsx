import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { describedByError } from '@/component/form/describedByError';
import { ForwardArrow } from '@/component/icon/arrows';
import type { Exit, ExitMode } from '@/futures/exits/exit';
import type { PositionToExit } from '@/futures/exits/PositionToExit';
import { ExitInput } from '@/futures/screens/exits/ExitInput';

interface Props {
  exit: Exit;
  positionToExit: PositionToExit;
  label: string;
  isError: boolean;
  /** Links the field to its error message for screen readers. */
  explained: ReturnType<typeof describedByError>;
  /** Names the watched price and the order type. */
  summary: string;
  onChange: (mode: ExitMode, typed: Partial<Exit>) => void;
  /** Opens the sheet with the rarely changed settings. */
  onMore: () => void;
}

/** A take-profit or stop-loss in the order form. */
export const ExitField = ({ exit, summary, onChange, onMore, ...input }: Props) => {
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { mode } = exit;
  return (
    <View style={style.field}>
      <ExitInput {...input} exit={exit} onChange={(changes) => onChange(mode, changes)} />
      <TouchableOpacity role="button" hitSlop={{ top: 4, bottom: 8 }} onPress={onMore} style={style.summary}>
        <Text style={style.text}>{summary}</Text>
        <ForwardArrow size={12} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  field: { gap: 4 },
  summary: { minHeight: 20, flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

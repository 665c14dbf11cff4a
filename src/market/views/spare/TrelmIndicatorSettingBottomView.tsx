// Spare: no page uses this view at present. It belongs to the interface of this area, so it is kept, with its name.

import { Pressable, Switch, Text, useWindowDimensions, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** How the user has closed the sheet. */
export enum Action {
  confirm,
  cancel,
}

interface Props {
  /** Title of the switch. */
  title: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
  onAction: (action: Action) => void;
}

const designWidth = 375;
/** `activeThumbColor` is used in browsers. */
const thumb = { thumbColor: '#FFFFFF', activeThumbColor: '#FFFFFF' };

/** Footer of the indicator settings of a token's chart: a switch, and buttons for confirming and cancelling. */
export const TrelmIndicatorSettingBottomView = ({ title, value, onValueChange, onAction }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const scale = useWindowDimensions().width / designWidth;
  const size = { width: 150 * scale, height: 46 * scale };
  return (
    <View style={style.sheet}>
      <View style={style.row}>
        <Text style={style.title}>{title}</Text>
        <Switch
          aria-label={title}
          value={value}
          onValueChange={onValueChange}
          {...thumb}
          trackColor={{ false: theme.frame, true: theme.velkor }}
        />
      </View>
      <View style={style.buttons}>
        <Pressable role="button" style={[style.button, size]} onPress={() => onAction(Action.cancel)}>
          <Text style={[style.action, style.accent]}>{st('kline_cancel')}</Text>
        </Pressable>
        <Pressable
          role="button"
          style={[style.button, style.filled, size]}
          onPress={() => onAction(Action.confirm)}
        >
          <Text style={style.action}>{st('kline_confirm')}</Text>
        </Pressable>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  sheet: { padding: 16, gap: 16, backgroundColor: t.card },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { flex: 1, fontSize: 14, color: t.accent },
  buttons: { flexDirection: 'row', justifyContent: 'center', gap: 20 },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.primaryL1,
  },
  filled: { backgroundColor: t.velkor },
  action: { fontSize: 15, color: '#FFFFFF' },
  accent: { color: t.link },
}));

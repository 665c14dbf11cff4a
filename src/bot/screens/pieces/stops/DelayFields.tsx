/*
 * Shows a switch and, while it is on, a field for the seconds. It keeps no state: both values come
 * from the parent, and each change goes back to it through `onChange`.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { TradeInputV2 } from '@/component/form/TradeInputV2';

interface Props {
  isDelayed: boolean;
  /** Seconds. */
  delay: string;
  /**
   * Gets both values each time, also the one that didn't change. Switching off with "30" typed
   * passes on `isDelayed: false` with "30", so a parent that stores both shows 30 again when it is
   * switched on.
   */
  onChange: (wait: Pick<Props, 'isDelayed' | 'delay'>) => void;
}

/** A short jump of the price need not end a bot: it has to last. */
export const DelayFields = ({ isDelayed, delay, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <>
      <View style={style.row}>
        <Text style={style.label}>{st('running_stop_delay')}</Text>
        <VelkorSwitch
          aria-label={st('running_stop_delay')}
          value={isDelayed}
          onValueChange={(isOn) => onChange({ isDelayed: isOn, delay })}
        />
      </View>
      {isDelayed && (
        <TradeInputV2
          label={st('running_stop_delay_seconds')}
          value={delay}
          onTextChanged={(text) => onChange({ isDelayed, delay: text })}
          precision={0}
          suffix="s"
        />
      )}
    </>
  );
};

/**
 * The label shrinks and wraps, so that a long translation leaves the switch its room.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.accent },
}));

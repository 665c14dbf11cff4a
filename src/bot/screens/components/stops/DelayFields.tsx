/*
 * Shows a switch and, while it is on, a field for whole seconds. Neither value is stored here:
 * every edit goes to `onChange` with both settings together, so switching the delay off passes the
 * entered seconds along instead of clearing them.
 */
import { useStr } from '@/base/texts/translate';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';

interface Props {
  isDelayed: boolean;
  /** Seconds. */
  delay: string;
  /**
   * Gets the complete pair, with the unedited setting unchanged.
   */
  onChange: (delaySettings: Pick<Props, 'isDelayed' | 'delay'>) => void;
}

/** Optional delay of a stop, so that a short price spike does not end the bot. */
export const DelayFields = ({ isDelayed, delay, onChange }: Props) => {
  const st = useStr();
  return (
    <>
      <NamedSwitch
        title={st('running_stop_delay')}
        value={isDelayed}
        onChange={(isOn) => onChange({ isDelayed: isOn, delay })}
      />
      {isDelayed && (
        <TradeInputV2
          label={st('running_stop_delay_seconds')}
          value={delay}
          onTextChanged={(text) => onChange({ isDelayed, delay: text })}
          precision={0}
          suffix={st('grid_order_lasting_second').trim()}
        />
      )}
    </>
  );
};

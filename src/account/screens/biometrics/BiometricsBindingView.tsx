/*
 * Connects `useKeyBinding` to `BindingView` for face or fingerprint: the hook supplies the state
 * and the sensor's name, and taps on the switch return to it through `change`. `onBound` is handed
 * to the hook unchanged.
 */
import { useStr } from '@/base/texts/translate';
import { BindingView } from './BindingView';
import { keyTypeOf } from './deviceKey';
import { useKeyBinding } from './useKeyBinding';

/** Lets the user sign in and confirm with a face or a finger. */
export const BiometricsBindingView = ({ onBound }: { onBound: () => void }) => {
  const st = useStr();
  const { feature, supportType, isOn, isBusy, change } = useKeyBinding(onBound);
  return (
    <BindingView
      type={keyTypeOf(supportType)}
      label={st('biometrics_switch', { feature })}
      isOn={isOn}
      isBusy={isBusy}
      onChange={change}
      title={st('biometrics_about_title')}
      text={st('biometrics_about_text', { feature })}
    />
  );
};

import { useStr } from '@/base/texts/translate';
import { BiometricType } from '../../verification/vocabulary/BiometricType';
import { BindingView } from './BindingView';
import { useKeyBinding } from './useKeyBinding';

/** The same with the phone's passcode, on phones whose sensors can't guard a key. */
export const PasscodeBindingView = ({ onBound }: { onBound: () => void }) => {
  const st = useStr();
  const { isOn, isBusy, change } = useKeyBinding(onBound);
  return (
    <BindingView
      type={BiometricType.Passcode}
      label={st('biometrics_switch_passcode')}
      isOn={isOn}
      isBusy={isBusy}
      onChange={change}
      title={st('biometrics_about_title')}
      text={st('biometrics_about_passcode')}
    />
  );
};

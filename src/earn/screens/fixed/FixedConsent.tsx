import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import { showErrorToast } from '@/component/toast/toast';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { openUrl } from '@/platform/otherApps/openUrl';
import { FixedPolicyText } from './FixedPolicyText';

interface Props {
  isAgreed: boolean;
  onAgree: (isAgreed: boolean) => void;
}

/** Checkbox for the terms of the external exchange that lends the money. */
export const FixedConsent = ({ isAgreed, onAgree }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // The sheet stays open while the document is shown. The text is the document's path, which can depend on the language.
  const openTerms = () =>
    void openUrl(getHostConfig().webHost + st('earn_fixed_agreement_link')).catch(showErrorToast);
  const toggle = () => onAgree(!isAgreed);
  return (
    <View style={style.consent}>
      <TouchableOpacity
        role="checkbox"
        aria-checked={isAgreed}
        aria-label={st('bitfinex_fixed_agree_policy', { policy: st('bitfinex_fixed_agreement') })}
        hitSlop={14}
        onPress={toggle}
        style={style.checkbox}
      >
        <CheckboxIcon isOn={isAgreed} />
      </TouchableOpacity>
      <FixedPolicyText onPolicyClick={openTerms} onPress={toggle} />
    </View>
  );
};

const styles = createStyles(() => ({
  consent: { flexDirection: 'row', gap: 8, paddingVertical: 8 },
  checkbox: { height: 20, justifyContent: 'center' },
}));
